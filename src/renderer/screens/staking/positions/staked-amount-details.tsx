import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { OperationStake } from './operation-stake.tsx'

type Props = { operation: Operation; account: AccountLike }
type StakeExtra = { validatorAddress?: string; stakedAmount?: string }

/** For families whose operations keep the staked amount in `extra`. */
export default function StakedAmountDetails({ operation, account }: Props) {
  const { validatorAddress, stakedAmount }: StakeExtra = operation.extra ?? {}
  return (
    <OperationStake
      operation={operation}
      account={account}
      validatorAddress={validatorAddress ?? operation.recipients[0]}
      amount={stakedAmount}
    />
  )
}
