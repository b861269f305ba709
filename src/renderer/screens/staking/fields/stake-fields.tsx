import type { TransactionCommon } from '#core/model/transaction.ts'
import { Box } from '#design/older/layout/box.tsx'
import type { StakingStepProps } from '../dialog/staking-flow.ts'
import { StakeAmountField } from './stake-amount-field.tsx'
import { ValidatorField, type ValidatorFieldProps } from './validator-field.tsx'

type Props<T extends TransactionCommon> = StakingStepProps<T> & {
  offer: Pick<ValidatorFieldProps, 'validators' | 'isLoading' | 'error' | 'preferred'>
}

/** With whom to stake, and how much, where the transaction's recipient is the validator. */
export function StakeFields<T extends TransactionCommon>({ offer, ...props }: Props<T>) {
  const { account, transaction, patch } = props
  return (
    <Box gap={24}>
      <ValidatorField
        {...offer}
        account={account}
        chosen={transaction.recipient}
        onChoose={({ address }) => patch({ recipient: address } as Partial<T>)}
      />
      <StakeAmountField {...(props as StakingStepProps<T>)} />
    </Box>
  )
}
