import { getAccountCurrency, getMainAccount } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { NavBarBackButton } from '#design/norva/surfaces/headers/nav-bar.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { CryptoCurrencyIcon } from '#design/wallet/currency/crypto-currency-icon.tsx'
import { StarButton } from '#renderer/screens/account-actions/star-button.tsx'
import { AccountSettingsButton } from '../../../detail/account-settings-button.tsx'
import { AccountTitle } from '../../../rows/account-title.tsx'
import { AccountHeaderActions } from './account-header-actions.tsx'

type Props = {
  account: AccountLike
  parentAccount: Account | undefined
  showBackButton: boolean
  onBack(): void
}

export function AccountHeaderRow({ account, parentAccount, showBackButton, onBack }: Props) {
  const mainAccount = getMainAccount(account, parentAccount)
  return (
    <Box horizontal alignItems="center" gap={12} flexWrap="wrap">
      {showBackButton && <NavBarBackButton onClick={onBack} />}
      <CryptoCurrencyIcon currency={getAccountCurrency(account)} size={32} />
      <Box grow>
        <AccountTitle
          title={mainAccount.currency.name}
          name={useAccountName(account)}
          account={account}
        />
      </Box>
      <AccountHeaderActions account={account} parentAccount={parentAccount} />
      <StarButton yellow accountId={account.id} />
      {account.type === 'Account' && <AccountSettingsButton account={account} />}
    </Box>
  )
}
