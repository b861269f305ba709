import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatShortAmount } from '#core/display/amount-text.ts'
import type { PortfolioRange } from '#core/portfolio/portfolio.ts'
import type { ValueChange } from '#core/portfolio/value-change.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { usePortfolioBalanceHistory } from '#renderer/screens/balance/balance-histories.ts'
import { BalanceSummaryHeader } from '#renderer/screens/balance/balance-summary-header.tsx'
import { BalanceChart, ChartScreenName } from '#renderer/screens/balance/chart/balance-chart.tsx'
import { PlaceholderChart } from '#renderer/screens/balance/chart/placeholder-chart.tsx'
import {
  counterValueCurrencySelector,
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type BalanceInfo = { totalBalance: number; isAvailable: boolean; valueChange: ValueChange }

type Props = { range: PortfolioRange; balanceInfo: BalanceInfo }

/** The portfolio's chart of the older layout. */
export function AnalyticsLegacyChart({ range, balanceInfo }: Props) {
  const locale = useAppSelector(localeSelector)
  const isDiscreet = useAppSelector(discreetModeSelector)
  const counterValue = useAppSelector(counterValueCurrencySelector)
  const unit = counterValue.units[0]
  const { balanceHistory } = usePortfolioBalanceHistory()
  const lowest = balanceHistory.reduce(
    (lowest, { value }) => Math.min(lowest, value),
    Number.POSITIVE_INFINITY,
  )
  const isEmpty = balanceHistory.every(({ value }) => value === 0)
  return (
    <Box gap={24}>
      <BalanceSummaryHeader unit={unit} {...balanceInfo} />
      {balanceInfo.isAvailable ? (
        <BalanceChart
          magnitude={unit.magnitude}
          color="wallet"
          data={balanceHistory}
          height={250}
          tickXScale={range}
          renderTickY={value =>
            // Without any balance, the axis would tell of cents that nobody has.
            isDiscreet || isEmpty ? '' : formatShortAmount(unit, new BigNumber(value), locale)
          }
          renderTooltip={point => <PointTooltip {...point} unit={unit} locale={locale} />}
          suggestedMin={Math.max(0, lowest)}
          screenName={ChartScreenName.Portfolio}
        />
      ) : (
        <PlaceholderChart magnitude={unit.magnitude} data={balanceHistory} tickXScale={range} />
      )}
    </Box>
  )
}

type PointProps = { date: Date; value: number; unit: Unit; locale: string }

const PointTooltip = ({ date, value, unit, locale }: PointProps) => (
  <>
    <FormattedAmount showCode fontSize={5} color="neutral.c100" val={value} unit={unit} />
    <Text fontSize={3} color="neutral.c70">
      {date.toLocaleDateString(locale, { dateStyle: 'medium' })}
    </Text>
    <Text fontSize={3} color="neutral.c70">
      {date.toLocaleTimeString(locale, { timeStyle: 'short' })}
    </Text>
  </>
)
