import { useMemo } from 'react'
import type { AccountLike } from '#core/model/account.ts'
import type { PortfolioRange } from '#core/portfolio/portfolio.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { Discreet } from '#design/older/text-pieces/discreet.tsx'
import { useAccountBalanceHistory } from '#renderer/screens/balance/balance-histories.ts'
import { useHeldDayChange } from '#renderer/screens/balance/price/use-held-day-change.ts'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'
import { PlaceholderDash } from './placeholder-dash.tsx'

type Props = { account: AccountLike; range: PortfolioRange }

/** How much the account's value has changed over the range, in whole per cent. */
export function AccountChangeCell({ account, range }: Props) {
  const writePercent = usePercentWriter()
  const dayChange = useHeldDayChange(useMemo(() => [account], [account]))
  const { countervalueChange } = useAccountBalanceHistory({ account, range })
  const { percentage } = range === 'day' ? dayChange : countervalueChange
  const rounded = Math.round(100 * (percentage ?? 0))
  const color = rounded > 0 ? 'positiveGreen' : rounded < 0 ? 'alertRed' : 'neutral.c70'
  return (
    <Box width="10%" alignItems="flex-end">
      {percentage ? (
        <Text fontSize={4} color={color}>
          <Discreet>{`${rounded > 0 ? '+' : rounded < 0 ? '−' : ''}${writePercent(Math.abs(rounded), 0)}`}</Discreet>
        </Text>
      ) : (
        <PlaceholderDash />
      )}
    </Box>
  )
}
