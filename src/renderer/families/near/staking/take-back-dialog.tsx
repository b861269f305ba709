import { getNearAccountPositions, getNearMaxAmount } from '#coins/near/account.ts'
import type { NearTransaction } from '#coins/near/transaction.ts'
import type { Account } from '#core/model/account.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type {
  StakingAnalytics,
  StakingStep,
  StakingStepProps,
} from '#renderer/screens/staking/dialog/staking-flow.ts'
import { PositionAmountFields } from '#renderer/screens/staking/fields/position-amount-fields.tsx'
import type { PositionChoice } from '#renderer/screens/staking/fields/position-select.tsx'
import { useNamed } from '#renderer/screens/staking/fields/use-named.ts'
import { useValidators } from '#renderer/screens/staking/use-validators.tsx'
import type { TakeBackParams } from '../modals.ts'

type Mode = 'unstake' | 'withdraw'
type StepProps = StakingStepProps<NearTransaction>

type Props = TakeBackParams & {
  mode: Mode
  analytics: Omit<StakingAnalytics, 'currency'>
  /** Around `PoolAmountFields`. */
  step: StakingStep<NearTransaction>['component']
}

/** The first or the second half of taking a stake back. It begins with all there is in the pool. */
export function TakeBackDialog({ mode, account, validatorAddress, analytics, step }: Props) {
  const { nameOf } = useValidators(account.currency.id)
  const position = listPositions(account, mode).find(({ id }) => id === validatorAddress)
  return (
    <StakingDialog<NearTransaction>
      name={mode === 'unstake' ? 'MODAL_NEAR_UNSTAKE' : 'MODAL_NEAR_WITHDRAW'}
      account={account}
      analytics={{ ...analytics, currency: 'near' }}
      texts={`near.${mode}.flow`}
      start={{
        mode,
        recipient: validatorAddress,
        ...(position && { amount: position.amount, useAllAmount: true }),
      }}
      getValidatorName={({ recipient }) => nameOf(recipient)}
      steps={[{ id: 'amount', component: step, fields: ['amount'] }]}
    />
  )
}

export function PoolAmountFields(props: StepProps & { page?: string }) {
  const { account, transaction } = props
  return (
    <PositionAmountFields
      {...props}
      positions={useNamed(account, listPositions(account, transaction.mode as Mode))}
      chosen={transaction.recipient}
      toFields={({ id, amount: all }, amount) => ({
        recipient: id,
        amount,
        useAllAmount: amount.eq(all),
      })}
    />
  )
}

const listPositions = (account: Account, mode: Mode): PositionChoice[] =>
  getNearAccountPositions(account)
    .map(position => ({
      id: position.validatorId,
      name: position.validatorId,
      amount: getNearMaxAmount(account, position, mode),
    }))
    .filter(({ amount }) => amount.gt(0))
