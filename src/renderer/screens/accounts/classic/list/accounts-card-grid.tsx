import { styled } from 'styled-components'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { AccountCard } from './account-card.tsx'
import type { AccountsBodyProps } from './accounts-list.tsx'
import { EmptyAccountTile } from './empty-account-tile.tsx'

/** A card for each account. Those that are hidden stay, so that their charts need not be built again. */
export function AccountsCardGrid(props: AccountsBodyProps) {
  const { visibleAccounts, hiddenAccounts, blacklistedTokenIds, lookupParentAccount } = props
  const drawCards = (accounts: typeof visibleAccounts, hidden: boolean) =>
    accounts
      .filter(account => !blacklistedTokenIds.includes(getAccountCurrency(account).id))
      .map(account => (
        <AccountCard
          key={account.id}
          account={account}
          parentAccount={
            account.type === 'TokenAccount' ? lookupParentAccount(account.parentId) : undefined
          }
          range={props.range}
          hidden={hidden}
          onClick={props.onAccountClick}
        />
      ))
  return (
    <Grid>
      {/* One list, in which a card keeps its place by its key. */}
      {[
        ...drawCards(visibleAccounts, false),
        props.showNewAccount && <EmptyAccountTile key="new" />,
        ...drawCards(hiddenAccounts, true),
      ]}
    </Grid>
  )
}

const Grid = styled.div`
  display: grid;
  grid-template-columns: repeat(auto-fill, minmax(260px, 1fr));
  gap: 16px;
`
