import { useMemo, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { PortfolioRange } from '#core/portfolio/portfolio.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { SearchBox } from '#design/wallet/validator-list/search-box.tsx'
import { TimeRangePills } from '#renderer/screens/balance/time-range.tsx'
import { matchesAccountSearch } from '#renderer/shell/store/accounts/account-search.ts'
import { blacklistedTokenIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { OutlinedCard } from '../../rows/outlined-card.ts'
import { AccountsCardGrid } from './accounts-card-grid.tsx'
import { AccountsModeSwitch } from './accounts-mode-switch.tsx'
import { AccountsOptionsMenu } from './accounts-options-menu.tsx'
import { AccountsRowList } from './accounts-row-list.tsx'
import { AccountsSortSelector } from './accounts-sort-selector.tsx'

type OnAccountClick = (account: AccountLike, parentAccount: Account | undefined) => void

/** Both ways of listing accounts take these. */
export type AccountsBodyProps = {
  visibleAccounts: readonly AccountLike[]
  /** They do not match the search, and come back when it ends. */
  hiddenAccounts: readonly AccountLike[]
  range: PortfolioRange
  showNewAccount: boolean
  onAccountClick: OnAccountClick
  lookupParentAccount(id: string): Account | undefined
  blacklistedTokenIds: readonly string[]
}

type Props = {
  accounts: readonly AccountLike[]
  range: PortfolioRange
  mode: 'card' | 'list'
  onAccountClick: OnAccountClick
}

const bodies = { card: AccountsCardGrid, list: AccountsRowList }

export function AccountsList({ accounts, range, mode, onAccountClick }: Props) {
  const { t } = useTranslation()
  const [search, setSearch] = useState('')
  const walletState = useAppSelector(walletStateSelector)
  const [visibleAccounts, hiddenAccounts] = useMemo(() => {
    const isMatch = (account: AccountLike) =>
      matchesAccountSearch(walletState, search, account, mode === 'list')
    return [accounts.filter(isMatch), accounts.filter(account => !isMatch(account))]
  }, [accounts, walletState, search, mode])
  const Body = bodies[mode]
  return (
    <Box gap={16}>
      <OutlinedCard horizontal flexWrap="wrap" alignItems="center" px={4} py={3} gap={16}>
        <Box horizontal grow minWidth={160}>
          <SearchBox
            autoFocus
            search={search}
            onTextChange={event => setSearch(event.target.value)}
          />
        </Box>
        <TimeRangePills />
        <Box horizontal noShrink alignItems="center" gap={16}>
          <AccountsSortSelector />
          <AccountsModeSwitch />
          <AccountsOptionsMenu />
        </Box>
      </OutlinedCard>
      {visibleAccounts.length === 0 && (
        <Text textAlign="center" color="neutral.c70" fontSize={4} py={5}>
          {t('accounts.noResultFound')}
        </Text>
      )}
      <Body
        visibleAccounts={visibleAccounts}
        hiddenAccounts={hiddenAccounts}
        range={range}
        showNewAccount={search === ''}
        onAccountClick={onAccountClick}
        lookupParentAccount={id =>
          accounts.find(
            (account): account is Account => account.type === 'Account' && account.id === id,
          )
        }
        blacklistedTokenIds={useAppSelector(blacklistedTokenIdsSelector)}
      />
    </Box>
  )
}
