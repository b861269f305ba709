import { useState } from 'react'
import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { FakeLink } from '#design/older/text-pieces/links.tsx'
import { hideEmptyTokenAccountsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AccountMenu } from '../../rows/account-menu.tsx'
import { DrawWhenSeen } from '../../rows/draw-when-seen.tsx'
import { OutlinedCard } from '../../rows/outlined-card.ts'
import { TokenRow } from '../../rows/token-row.tsx'
import type { AccountsBodyProps } from './accounts-list.tsx'

const ROW_HEIGHT = 78

/** A row for each account, with its tokens below it. */
export const AccountsRowList = (props: AccountsBodyProps) => (
  <Box gap={12}>
    {[...props.visibleAccounts, ...props.hiddenAccounts].map(account => (
      <OutlinedCard
        key={account.id}
        style={props.hiddenAccounts.includes(account) ? { display: 'none' } : undefined}
      >
        <DrawWhenSeen height={ROW_HEIGHT}>
          <AccountWithTokens account={account} {...props} />
        </DrawWhenSeen>
      </OutlinedCard>
    ))}
  </Box>
)

function AccountWithTokens(props: AccountsBodyProps & { account: AccountLike }) {
  const { account, range, onAccountClick, blacklistedTokenIds } = props
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  const hidesEmpty = useAppSelector(hideEmptyTokenAccountsSelector)
  const tokens = listTokenAccounts(account).filter(
    ({ token, balance }) =>
      !blacklistedTokenIds.includes(token.id) && !(hidesEmpty && balance.isZero()),
  )
  const parentAccount = account.type === 'Account' ? account : undefined
  return (
    <>
      <AccountMenu account={account} parentAccount={undefined}>
        <TokenRow account={account} range={range} onClick={onAccountClick} />
      </AccountMenu>
      {isOpen &&
        tokens.map(token => (
          <AccountMenu key={token.id} account={token} parentAccount={parentAccount}>
            <TokenRow
              nested
              account={token}
              parentAccount={parentAccount}
              range={range}
              onClick={onAccountClick}
            />
          </AccountMenu>
        ))}
      {tokens.length > 0 && (
        <Box alignItems="center" py={2}>
          <FakeLink fontSize={3} aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
            {t(isOpen ? 'tokensList.hideTokens' : 'tokensList.seeTokens', {
              tokenCount: tokens.length,
              count: tokens.length,
            })}
          </FakeLink>
        </Box>
      )}
    </>
  )
}
