import { memo } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { AccountLike } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { CryptoCurrencyIcon } from '#design/components/currency/crypto-currency-icon.tsx'
import { DerivationModeTag } from '#design/components/currency/derivation-mode-tag.tsx'
import { Box } from '#design/components/layout/box.tsx'
import { Text } from '#design/components/layout/text.tsx'
import { Ellipsis } from '#design/components/text-pieces/ellipsis.tsx'
import { Tooltip } from '#design/components/tooltip/tooltip.tsx'

type Props = { account: AccountLike; nested?: boolean | undefined }

/** Milliseconds before a name shows in full. */
export const NAME_TOOLTIP_DELAY = 1200

export const AccountNameCell = memo(({ account, nested }: Props) => {
  const name = useAccountName(account)
  const currency = getAccountCurrency(account)
  return (
    <Box horizontal alignItems="center" gap={12} width={nested ? '42%' : '30%'}>
      {nested && <Box width={28} noShrink />}
      <CryptoCurrencyIcon currency={currency} size={28} />
      <Box>
        {!nested && account.type === 'Account' && (
          <Text fontSize={1} ff="Inter|SemiBold" color="neutral.c70" uppercase>
            {currency.name}
            <DerivationModeTag account={account} />
          </Text>
        )}
        <Tooltip content={name} delay={NAME_TOOLTIP_DELAY}>
          <Ellipsis ff="Inter|SemiBold" fontSize={4} color="neutral.c100">
            {name}
          </Ellipsis>
        </Tooltip>
      </Box>
    </Box>
  )
})
