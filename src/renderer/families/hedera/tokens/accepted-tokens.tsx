import { getHederaResources } from '#coins/hedera/account.ts'
import { getMainAccount, listAcceptedTokens } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

type Props = { account: AccountLike; parentAccount?: Account | null }

/** Other payments to the address fail. */
export function AcceptedTokens({ account, parentAccount }: Props) {
  const { t } = useTranslation()
  const mainAccount = getMainAccount(account, parentAccount)
  if (getHederaResources(mainAccount)?.isAutoTokenAssociationEnabled) return null
  const tickers = listAcceptedTokens(mainAccount).map(({ ticker }) => ticker)
  return (
    <Alert
      type="primary"
      learnMoreUrl={getPageUrl('hederaTokenAssociation')}
      learnMoreLabel={t('hedera.receive.warnings.associationPrerequisite.learnMore')}
    >
      {t('hedera.receive.warnings.associationPrerequisite.text', {
        tokens: ['HBAR', ...tickers].join(', '),
      })}
    </Alert>
  )
}
