import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { Information, Warning } from '#design/norva/icons/icon-set.tsx'
import type { AddAccountWarningReason } from '../flow/add-account-steps.ts'
import { AddAccountFooter } from '../frame/add-account-footer.tsx'
import { ScrollableListContainer } from '../frame/scrollable-list-container.tsx'
import { FormattedAddAccountRow } from '../rows/add-account-row.tsx'
import { useExistingAccountRowModel } from '../rows/row-model.ts'
import { ADD_ACCOUNT_PAGES } from '../tracking/add-account-events.ts'
import { AddAccountPageTracker } from '../tracking/add-account-telemetry.tsx'
import { ResultHeading } from './result-heading.tsx'

type Props = {
  reason: AddAccountWarningReason
  currency: CryptoOrTokenCurrency
  /** Those that the user can use instead. */
  accounts: Account[]
  proceed: { text: string; onClick(): void }
  onClose(): void
}

export function AccountsWarningStep({ reason, currency, accounts, proceed, onClose }: Props) {
  const { t } = useTranslation()
  const describe = useExistingAccountRowModel()
  const isUnknown = reason === 'NO_ASSOCIATED_ACCOUNTS'
  const close = { text: t('common.close'), onClick: onClose }
  return (
    <>
      <AddAccountPageTracker page={ADD_ACCOUNT_PAGES.CANT_ADD_NEW_ACCOUNT} reason={reason} />
      <ResultHeading
        icon={isUnknown ? Information : Warning}
        appearance={isUnknown ? 'muted' : 'warning'}
        title={t(`modularAssetDrawer.warning.${reason}.title`, { currency: currency.name })}
        description={t(`modularAssetDrawer.warning.${reason}.description`, {
          currency: currency.name,
        })}
      />
      <ScrollableListContainer>
        {accounts.map(account => (
          <FormattedAddAccountRow key={account.id} account={describe(account)} />
        ))}
      </ScrollableListContainer>
      {accounts.length > 0 ? (
        <AddAccountFooter primaryAction={proceed} secondaryAction={close} />
      ) : (
        <AddAccountFooter primaryAction={close} />
      )}
    </>
  )
}
