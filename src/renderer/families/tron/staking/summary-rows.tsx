import type { TronTransaction } from '#coins/tron/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'
import { TronVotes } from './tron-votes.tsx'

type Props = { account: AccountLike; parentAccount?: Account | null; transaction: TronTransaction }

/** What an embedded app asks for, when it is no payment. */
export default function TronSummaryRows({ account, parentAccount, transaction }: Props) {
  const { t } = useTranslation()
  const { mode = 'send', familySpecificData = {} } = transaction
  if (mode === 'send') return null
  const { resource, votes = [] } = familySpecificData
  return (
    <>
      <SummaryRow label={t('tron.summary.action')}>{t(`tron.mode.${mode}`)}</SummaryRow>
      {resource && (
        <SummaryRow label={t('tron.resource')}>{t(`account.${resource.toLowerCase()}`)}</SummaryRow>
      )}
      {votes.length > 0 && (
        <SummaryRow label={t('tron.voting.votes')}>
          <div>
            <TronVotes account={getMainAccount(account, parentAccount)} votes={votes} />
          </div>
        </SummaryRow>
      )}
    </>
  )
}
