import { useMemo } from 'react'
import { shortAddress } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { hasScreen } from '#renderer/shell/routes/route-table.ts'
import { matchesAccountSearch } from '#renderer/shell/store/accounts/account-search.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useSearch } from './search-context.ts'

const MOST_ACCOUNTS = 3

/** The user's own accounts that the typed text names, be it by their address. */
export function FoundAccounts() {
  const { t } = useTranslation()
  const { query } = useSearch()
  const accounts = useAppSelector(accountsSelector)
  const { accountNames } = useAppSelector(walletStateSelector)
  const found = useMemo(
    () =>
      accounts
        .filter(account => matchesAccountSearch({ accountNames }, query, account))
        .slice(0, MOST_ACCOUNTS),
    [accounts, accountNames, query],
  )
  if (found.length === 0 || !hasScreen('/account/one')) return null
  return (
    <section className="mb-8 flex flex-col border-b border-muted-subtle pb-8">
      <h2 className="px-8 py-4 body-3-semi-bold text-muted">{t('topBar.search.accounts')}</h2>
      {found.map(account => (
        <FoundAccount key={account.id} account={account} />
      ))}
    </section>
  )
}

function FoundAccount({ account }: { account: Account }) {
  const { navigateToAccount } = useSearch()
  const { id, currency, freshAddress } = account
  return (
    <ListItem density="compact" onClick={() => navigateToAccount(getAccountUrl(id))}>
      <ListItemLeading>
        <CryptoIcon talisoId={currency.id} ticker={currency.ticker} size={24} />
      </ListItemLeading>
      <ListItemContent className="flex-row items-center justify-between gap-12">
        <ListItemTitle>{useAccountName(account)}</ListItemTitle>
        <ListItemDescription>{shortAddress(freshAddress)}</ListItemDescription>
      </ListItemContent>
    </ListItem>
  )
}
