import type { CeloTransaction } from '#coins/celo/transaction.ts'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import { StakeAmountField } from '#renderer/screens/staking/fields/stake-amount-field.tsx'

/** Each way of CELO takes its time, which the note tells. */
export const AmountStep = (props: StakingStepProps<CeloTransaction>) => (
  <>
    <StakeAmountField {...props} autoFocus />
    <p className="mt-16 body-3 text-muted">{props.text('steps.amount.note')}</p>
  </>
)
