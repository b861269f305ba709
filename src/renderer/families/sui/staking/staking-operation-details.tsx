import type { StakeDetails } from '#coins/sui/history/movements.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { OperationStake } from '#renderer/screens/staking/positions/operation-stake.tsx'

type Props = { operation: Operation; account: AccountLike }

export default function SuiOperationDetails({ operation, account }: Props) {
  const { validatorAddress, stakedAmount }: Partial<StakeDetails> = operation.extra ?? {}
  return (
    <OperationStake
      operation={operation}
      account={account}
      validatorAddress={validatorAddress}
      amount={stakedAmount}
    />
  )
}
