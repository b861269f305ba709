import { getAccountAddress } from '#core/accounts/account-address.ts'
import { getAccountCurrency, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { isTokenCurrency } from '#core/currencies/currency.ts'
import { getTagDerivationMode } from '#core/derivation/derivation-modes.ts'
import { shortAddress } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useAccountSyncState } from '#core/sync/use-bridge-sync.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Star, StarFill } from '#design/norva/icons/icon-set.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import {
  TableCellContent,
  TableCellContentDescription,
  TableCellContentRow,
  TableCellContentTitle,
  TableCellItem,
} from '#design/norva/tables/table-cell-item.tsx'
import { RowButton } from '#design/norva/tables/table-rows.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { useStar } from '#renderer/screens/account-actions/star-button.tsx'

type Props = { row: AccountLike; parentAccount: Account | undefined }

/** Which account it is, and whether what the wallet knows of it is up to date. */
export function AccountRowNameCell({ row, parentAccount }: Props) {
  const { t } = useTranslation()
  const name = useAccountName(row)
  const currency = getAccountCurrency(row)
  const tag = hasTokenAccountType(row)
    ? undefined
    : getTagDerivationMode(row.currency, row.derivationMode)
  const address = getAccountAddress(row, () => parentAccount)
  const mainAccountId = hasTokenAccountType(row) ? row.parentId : row.id
  const { error } = useAccountSyncState({ accountId: mainAccountId })
  const errorText = useErrorText(error)
  return (
    <TableCellItem>
      <CryptoIcon
        size={40}
        talisoId={currency.id}
        ticker={currency.ticker}
        {...(isTokenCurrency(currency) && { network: currency.parentCurrencyId })}
      />
      <TableCellContent>
        <TableCellContentRow>
          <TableCellContentTitle>
            <RowButton>{name}</RowButton>
          </TableCellContentTitle>
          {tag && <Tag size="sm" appearance="gray" label={tag} />}
          <RowStar accountId={row.id} />
        </TableCellContentRow>
        {error ? (
          <TableCellContentDescription className="text-error" title={errorText}>
            {t('cryptoAddresses.table.outdated')}
          </TableCellContentDescription>
        ) : (
          <TableCellContentDescription title={address}>
            {shortAddress(address)}
          </TableCellContentDescription>
        )}
      </TableCellContent>
    </TableCellItem>
  )
}

/** Shows on the starred rows, and on the one that the user is at. */
function RowStar({ accountId }: { accountId: string }) {
  const { t } = useTranslation()
  const { isStarred, toggleStar } = useStar(accountId)
  return (
    <InteractiveIcon
      icon={isStarred ? StarFill : Star}
      size={16}
      aria-pressed={isStarred}
      aria-label={t('accounts.star')}
      className={cn(
        !isStarred && 'opacity-0 group-hover/address:opacity-100 focus-visible:opacity-100',
      )}
      onClick={event => {
        event.stopPropagation()
        toggleStar()
      }}
    />
  )
}
