import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import { Box } from '#design/older/layout/box.tsx'
import type { StakingStepProps } from '../dialog/staking-flow.ts'
import type { ValidatorChoice } from './order-validators.ts'
import { StakeAmountField } from './stake-amount-field.tsx'
import { type ShownOffer, ValidatorField } from './validator-field.tsx'

export type StakeFieldsProps<T extends TransactionCommon> = StakingStepProps<T> & {
  offer: ShownOffer
  /** Where the transaction's recipient is not the validator: whom it is about, and how it says so. */
  aim?: { chosen: string | undefined; toFields(validator: ValidatorChoice): Partial<T> }
}

/** With whom to stake, and how much. */
export function StakeFields<T extends TransactionCommon>(props: StakeFieldsProps<T>) {
  const { offer, aim, ...step } = props
  const { account, transaction, status, patch } = step
  const { chosen, toFields } = aim ?? {
    chosen: transaction.recipient,
    toFields: ({ address }: ValidatorChoice) => ({ recipient: address }) as Partial<T>,
  }
  return (
    <Box gap={24}>
      <ValidatorField
        {...offer}
        account={account}
        error={offer.error ?? status.errors.valAddress}
        chosen={chosen}
        onChoose={validator => patch(toFields(validator))}
      />
      <StakeAmountField
        {...(step as unknown as StakingStepProps<T>)}
        status={chosen ? status : withoutFeeErrors(status)}
      />
    </Box>
  )
}

/** Until it is known whom the transaction is about there is no fee, which is no mistake. */
function withoutFeeErrors(status: TransactionStatus): TransactionStatus {
  const errors = Object.entries(status.errors).filter(
    ([, error]) => !isErrorNamed(error, 'FeeNotLoaded'),
  )
  return { ...status, errors: Object.fromEntries(errors) }
}
