import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { SplitAddress } from '#design/wallet/operations/split-address.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { useCall } from './use-call.ts'

/** What the user let a contract do. Of a payment that waits, only its own record tells. */
export function CallDetails({ operation, account }: { operation: Operation; account: Account }) {
  const { t } = useTranslation()
  const { contractPayload } = (operation.extra ?? {}) as { contractPayload?: string }
  const { data } = (operation.transactionRaw ?? {}) as { data?: string }
  const [contract = ''] = operation.recipients
  const call = useCall(getMainAccount(account), contract, contractPayload ?? data)
  if (!call) return null
  return (
    <>
      <DetailsRow label={t('operation.type.CONTRACT_CALL')}>
        {t(`families.evm.call.past.${call.kind}`)}
        {call.method && ` (${call.method})`}
      </DetailsRow>
      {call.party && (
        <>
          <DetailsRow label={t(`families.evm.call.party.${call.kind}`)}>
            <SplitAddress value={call.party} />
          </DetailsRow>
          <DetailsRow label={t(`families.evm.call.amount.${call.kind}`)}>{call.amount}</DetailsRow>
        </>
      )}
    </>
  )
}
