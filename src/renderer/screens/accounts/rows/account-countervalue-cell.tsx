import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { PortfolioRange } from '#core/portfolio/portfolio.ts'
import { Box } from '#design/older/layout/box.tsx'
import { CounterValue } from '#design/wallet/currency/counter-value.tsx'
import { useAccountBalanceHistory } from '#renderer/screens/balance/balance-histories.ts'
import { PlaceholderDash } from './placeholder-dash.tsx'

type Props = { account: AccountLike; currency: CryptoOrTokenCurrency; range: PortfolioRange }

export function AccountCountervalueCell({ account, currency, range }: Props) {
  const { history, countervalueAvailable } = useAccountBalanceHistory({ account, range })
  return (
    <Box width="20%">
      {countervalueAvailable ? (
        <CounterValue
          fontSize={4}
          color="neutral.c100"
          currency={currency}
          value={history.at(-1)?.value ?? 0}
          placeholder={<PlaceholderDash />}
        />
      ) : (
        <PlaceholderDash />
      )}
    </Box>
  )
}
