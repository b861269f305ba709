import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { OperationDetailsExtraFields } from '#renderer/screens/history/drawer/operation-details-extra-fields.tsx'
import { StakeRows } from '#renderer/screens/staking/positions/operation-stake.tsx'

type Props = { operation: Operation; account: AccountLike }

type Extra = { validatorAddress?: string; stakedAmount?: string; memo?: string }

/** With which pool an operation staked, and how much; or what a payment says. */
export default function StacksOperationDetails({ operation, account }: Props) {
  const { validatorAddress, stakedAmount, memo }: Extra = operation.extra ?? {}
  if (memo) return <OperationDetailsExtraFields operation={{ ...operation, extra: { memo } }} />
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
