import { useState } from 'react'
import { useNavigate } from 'react-router'
import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { StrokeIcons } from '#design/older/kit/icons/stroke-icons.ts'
import { Box } from '#design/older/layout/box.tsx'
import { FakeLink } from '#design/older/text-pieces/links.tsx'
import { TableContainer, TableContainerHeader } from '#design/wallet/staking/table-container.tsx'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import {
  blacklistedTokenIdsSelector,
  timeRangeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AccountMenu } from '../../../rows/account-menu.tsx'
import { TokenRow } from '../../../rows/token-row.tsx'
import { NoTokens } from './no-tokens.tsx'
import { ReceiveTokenButton } from './receive-token-button.tsx'
import { useTokenWording } from './use-token-wording.ts'

/** From so many tokens on, the list starts with a few of them. */
const LONG = 5
const FEW = 3

export function AccountTokensList({ account }: { account: Account }) {
  const t = useTokenWording(account)
  const navigate = useNavigate()
  const [isCollapsed, setCollapsed] = useState(true)
  const range = useAppSelector(timeRangeSelector)
  const hiddenTokenIds = useAppSelector(blacklistedTokenIdsSelector)
  const tokens = listTokenAccounts(account).filter(
    ({ token }) => !hiddenTokenIds.includes(token.id),
  )
  const isEmpty = tokens.length === 0
  if (!account.subAccounts) return null // the chain has no tokens

  const isLong = tokens.length >= LONG
  const openToken = (token: AccountLike) =>
    void navigate(getAccountUrl(token.id, account.id), { state: { source: 'tokens list' } })
  return (
    <TableContainer id="tokens-list">
      <TableContainerHeader title={t.title}>
        {!isEmpty && <ReceiveTokenButton account={account} />}
      </TableContainerHeader>
      {isEmpty && <NoTokens account={account} />}
      {(isLong && isCollapsed ? tokens.slice(0, FEW) : tokens).map(token => (
        <AccountMenu key={token.id} account={token} parentAccount={account}>
          <TokenRow
            disableRounding
            account={token}
            parentAccount={account}
            range={range}
            onClick={openToken}
          />
        </AccountMenu>
      ))}
      {isLong && (
        <Box alignItems="center" py={3}>
          <FakeLink
            fontSize={3}
            aria-expanded={!isCollapsed}
            onClick={() => setCollapsed(!isCollapsed)}
          >
            {isCollapsed ? t.seeTokens(tokens.length) : t.hideTokens(tokens.length)}
            {isCollapsed ? (
              <StrokeIcons.ChevronDown size="S" />
            ) : (
              <StrokeIcons.ChevronUp size="S" />
            )}
          </FakeLink>
        </Box>
      )}
    </TableContainer>
  )
}
