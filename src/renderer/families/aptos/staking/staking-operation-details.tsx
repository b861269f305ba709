import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { OperationDetailsExtraFields } from '#renderer/screens/history/drawer/operation-details-extra-fields.tsx'
import { OperationStake } from '#renderer/screens/staking/positions/operation-stake.tsx'

type Props = { operation: Operation; account: AccountLike }

export default function AptosOperationDetails({ operation, account }: Props) {
  const { stakedAmount, ...extra } = (operation.extra ?? {}) as { stakedAmount?: string }
  return (
    <>
      <OperationStake
        operation={operation}
        account={account}
        validatorAddress={operation.recipients[0]}
        amount={stakedAmount}
      />
      <OperationDetailsExtraFields operation={{ ...operation, extra }} />
    </>
  )
}
