import { memo } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { Box } from '#design/older/layout/box.tsx'
import { CryptoCurrencyIcon } from '#design/wallet/currency/crypto-currency-icon.tsx'
import { AccountTitle } from './account-title.tsx'

type Props = { account: AccountLike; nested?: boolean | undefined }

export const AccountNameCell = memo(({ account, nested }: Props) => {
  const name = useAccountName(account)
  const currency = getAccountCurrency(account)
  const hasTitle = !nested && account.type === 'Account'
  return (
    <Box horizontal alignItems="center" gap={12} width="30%" pr={2}>
      {nested && <Box width={28} noShrink />}
      <CryptoCurrencyIcon currency={currency} size={28} />
      <AccountTitle title={hasTitle ? currency.name : undefined} name={name} account={account} />
    </Box>
  )
})
