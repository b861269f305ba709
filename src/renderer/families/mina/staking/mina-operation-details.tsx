import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { DetailsAmountRow } from '#renderer/screens/history/drawer/details-amount-row.tsx'
import { OperationDetailsExtraFields } from '#renderer/screens/history/drawer/operation-details-extra-fields.tsx'
import { StakeRows } from '#renderer/screens/staking/positions/operation-stake.tsx'

type Props = { operation: Operation; account: AccountLike }

export default function MinaOperationDetails({ operation, account }: Props) {
  const { t } = useTranslation()
  const { accountCreationFee, ...extra }: { accountCreationFee?: string } = operation.extra ?? {}
  const [delegate] = operation.recipients
  const isDelegation = operation.type === 'DELEGATE' || operation.type === 'REDELEGATE'
  return (
    <>
      {isDelegation && delegate && account.type === 'Account' && (
        <StakeRows account={account} validators={{ delegatedTo: delegate }} />
      )}
      {accountCreationFee && (
        <DetailsAmountRow
          account={account}
          label={t('mina.accountCreationFee')}
          amount={accountCreationFee}
        />
      )}
      <OperationDetailsExtraFields operation={{ ...operation, extra }} />
    </>
  )
}
