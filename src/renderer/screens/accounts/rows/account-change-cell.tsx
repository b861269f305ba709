import { useMemo } from 'react'
import type { AccountLike } from '#core/model/account.ts'
import type { PortfolioRange } from '#core/portfolio/portfolio.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { Discreet } from '#design/older/text-pieces/discreet.tsx'
import { useAccountBalanceHistory } from '#renderer/screens/balance/balance-histories.ts'
import { describeTrend } from '#renderer/screens/balance/price/percentage-trend.ts'
import { useHeldDayChange } from '#renderer/screens/balance/price/use-held-day-change.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { PlaceholderDash } from './placeholder-dash.tsx'

const colors = { positive: 'positiveGreen', negative: 'alertRed', neutral: 'neutral.c70' } as const

type Props = { account: AccountLike; range: PortfolioRange }

/** How much the account's value has changed over the range, in whole per cent. */
export function AccountChangeCell({ account, range }: Props) {
  const locale = useAppSelector(localeSelector)
  const dayChange = useHeldDayChange(useMemo(() => [account], [account]))
  const { countervalueChange } = useAccountBalanceHistory({ account, range })
  const { percentage } = range === 'day' ? dayChange : countervalueChange
  const change = describeTrend(Math.round(100 * (percentage ?? 0)), locale, 0)
  return (
    <Box width="10%" alignItems="flex-end">
      {percentage ? (
        <Text fontSize={4} color={colors[change.variant]}>
          <Discreet>{change.percentageText}</Discreet>
        </Text>
      ) : (
        <PlaceholderDash />
      )}
    </Box>
  )
}
