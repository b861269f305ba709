import {
  getAccountCurrency,
  hasTokenAccountType,
  listTokenAccounts,
} from '#core/accounts/account-parts.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { AccountLike } from '#core/model/account.ts'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { useAddressRowActions } from './address-row-actions.ts'

const SHOWN_ICONS = 4

/** The assets that the address holds. */
export function AccountRowCurrenciesCell({ row }: { row: AccountLike }) {
  const { hiddenTokenIds } = useAddressRowActions()
  const currencies = listHeldCurrencies(row, hiddenTokenIds)
  const names = currencies.map(({ name }) => name).join(', ')
  const others = currencies.length - SHOWN_ICONS
  return (
    <span role="img" aria-label={names} title={names} className="flex items-center gap-4">
      {currencies.slice(0, SHOWN_ICONS).map(({ id, ticker }) => (
        <CryptoIcon key={id} talisoId={id} ticker={ticker} size={24} />
      ))}
      {others > 0 && <span className="body-3 text-muted">+{others}</span>}
    </span>
  )
}

export function listHeldCurrencies(
  row: AccountLike,
  hiddenTokenIds: readonly string[],
): CryptoOrTokenCurrency[] {
  const currency = getAccountCurrency(row)
  if (hasTokenAccountType(row)) return [currency]
  const tokens = listTokenAccounts(row)
    .map(({ token }) => token)
    .filter(({ id }) => !hiddenTokenIds.includes(id))
  return tokens.length > 0 && row.balance.isZero() ? tokens : [currency, ...tokens]
}
