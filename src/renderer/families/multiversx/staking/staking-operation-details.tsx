import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { OperationStake } from '#renderer/screens/staking/positions/operation-stake.tsx'

type Props = { operation: Operation; account: AccountLike }

export default function MultiversxOperationDetails({ operation, account }: Props) {
  const { stakedAmount } = (operation.extra ?? {}) as { stakedAmount?: string }
  return (
    <OperationStake
      operation={operation}
      account={account}
      validatorAddress={operation.recipients[0]}
      amount={stakedAmount}
    />
  )
}
