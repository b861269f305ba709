import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useAcceptedToken } from './use-accepted-token.ts'

type Props = { operation: Operation; account: AccountLike }

/** The next thing that the user wants to do with it. */
export default function AcceptedTokenAlert({ operation, account }: Props) {
  const { t } = useTranslation()
  const open = useOpen()
  const token = useAcceptedToken(operation)
  if (!token || account.type !== 'Account' || operation.hasFailed) return null
  const tokenAccount = listTokenAccounts(account).find(one => one.token.id === token.id)
  const target = tokenAccount ? { account: tokenAccount, parentAccount: account } : { account }
  return (
    <Alert
      type="primary"
      onLearnMore={open('MODAL_RECEIVE', { ...target, sourcePage: 'Account Page' })}
      learnMoreIsInternal
      learnMoreLabel={t('hedera.operationDetails.postAlert.receive', { ticker: token.ticker })}
    >
      {t('hedera.operationDetails.postAlert.text', { name: token.name })}
    </Alert>
  )
}
