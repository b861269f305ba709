import type { ReactNode } from 'react'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { SpendableAmount } from '#design/older/banners/spendable-amount.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { AmountField } from '#renderer/screens/flow-frame/amount/amount-field.tsx'
import type { StakingStepProps } from '../dialog/staking-flow.ts'

export type StakeAmountFieldProps<T extends TransactionCommon> = StakingStepProps<T> & {
  label?: ReactNode
  autoFocus?: boolean | undefined
}

/** How much of the account's free balance is staked. */
export function StakeAmountField<T extends TransactionCommon>(props: StakeAmountFieldProps<T>) {
  const { account, transaction, status, bridgePending, text, label, autoFocus } = props
  return (
    <Box gap={8}>
      <AmountField
        autoFocus={autoFocus}
        withUseMaxLabel
        maxLabel={text('steps.amount.everything')}
        label={label ?? text('steps.amount.fields.amount')}
        account={account}
        transaction={transaction}
        status={status}
        bridgePending={bridgePending}
        onChangeTransaction={props.onChangeTransaction}
      />
      <Text fontSize={3} color="neutral.c70">
        {text('steps.amount.available')}{' '}
        <SpendableAmount account={account} transaction={transaction} />
      </Text>
    </Box>
  )
}
