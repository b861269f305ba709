import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { OperationDetailsExtraFields } from '#renderer/screens/history/drawer/operation-details-extra-fields.tsx'
import StakedAmountDetails from '#renderer/screens/staking/positions/staked-amount-details.tsx'

type Props = { operation: Operation; account: AccountLike }

export default function AptosOperationDetails({ operation, account }: Props) {
  const { stakedAmount: _shown, ...extra } = (operation.extra ?? {}) as { stakedAmount?: string }
  return (
    <>
      <StakedAmountDetails operation={operation} account={account} />
      <OperationDetailsExtraFields operation={{ ...operation, extra }} />
    </>
  )
}
