import { shortAddress } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { useSearch } from './search-context.ts'
import { useFoundAccounts } from './use-found-accounts.ts'

export function FoundAccounts() {
  const { t } = useTranslation()
  const found = useFoundAccounts()
  if (found.length === 0) return null
  return (
    <section className="mb-8 flex flex-col border-b border-muted-subtle pb-8 last:mb-0 last:border-b-0 last:pb-0">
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
