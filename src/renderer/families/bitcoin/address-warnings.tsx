import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Alert } from '#design/older/alerts/alert.tsx'

type Props = { account: AccountLike; parentAccount?: Account | null }

/** What not every sender can do, or should. */
export function AddressWarnings({ account, parentAccount }: Props) {
  const { t } = useTranslation()
  const { currency, derivationMode } = getMainAccount(account, parentAccount)
  return (
    <>
      {currency.id === 'dash' && (
        <Alert type="warning">{t('currentAddress.dashStakingWarning')}</Alert>
      )}
      {derivationMode === 'taproot' && (
        <Alert type="warning">{t('currentAddress.taprootWarning')}</Alert>
      )}
    </>
  )
}
