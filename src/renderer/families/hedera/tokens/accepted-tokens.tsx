import { getHederaResources } from '#coins/hedera/account.ts'
import { getMainAccount, listAcceptedTokens } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { UnderlinedLink } from '#design/older/text-pieces/links.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'

type Props = {
  account: AccountLike
  parentAccount?: Account | null
  /** Missing where the address does not stand in a dialog of its own. */
  closeModal?: () => void
  isAddressVerified?: boolean | null
  isDeviceSkipped?: boolean
}

/** Other payments to the address fail. */
export function AcceptedTokens(props: Props) {
  const { account, parentAccount, closeModal, isAddressVerified, isDeviceSkipped } = props
  const { t } = useTranslation()
  const open = useOpen()
  const mainAccount = getMainAccount(account, parentAccount)
  // Before, the device would still be asking about the address.
  const canLeave = closeModal && (isAddressVerified || isDeviceSkipped)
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
      })}{' '}
      {canLeave && (
        <UnderlinedLink
          isInternal
          label={t('hedera.receiveWithAssociation.title')}
          onClick={() => {
            closeModal()
            open('MODAL_HEDERA_RECEIVE_WITH_ASSOCIATION', { account: mainAccount })()
          }}
        />
      )}
    </Alert>
  )
}
