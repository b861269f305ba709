import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { StakeRows } from '#renderer/screens/staking/positions/operation-stake.tsx'

type Props = { operation: Operation; account: AccountLike }

/** With which pool an operation staked, and how much. */
export default function StacksOperationDetails({ operation, account }: Props) {
  const { validatorAddress, stakedAmount }: { validatorAddress?: string; stakedAmount?: string } =
    operation.extra ?? {}
  if (account.type !== 'Account' || !validatorAddress) return null
  const label = operation.type === 'UNDELEGATE' ? 'undelegatedFrom' : 'delegatedTo'
  return (
    <StakeRows
      account={account}
      validators={{ [label]: validatorAddress }}
      amount={stakedAmount ? ['delegatedAmount', new BigNumber(stakedAmount)] : undefined}
    />
  )
}
