import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency, Unit } from '#core/currencies/currency.ts'
import { formatShortAmount } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { PortfolioRange } from '#core/portfolio/portfolio.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { Box } from '#design/older/layout/box.tsx'
import {
  TOKENS_WITHOUT_GRAPH,
  useCurrencyBalanceHistory,
  usePortfolioBalanceHistory,
} from '#renderer/screens/balance/balance-histories.ts'
import { BalanceChart, ChartScreenName } from '#renderer/screens/balance/chart/balance-chart.tsx'
import { PlaceholderChart } from '#renderer/screens/balance/chart/placeholder-chart.tsx'
import { useHeldDayChange } from '#renderer/screens/balance/price/use-held-day-change.ts'
import {
  counterValueCurrencySelector,
  countervalueFirstSelector,
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AssetBalanceChartHeader } from './asset-balance-chart-header.tsx'
import { AssetBalanceTooltip } from './asset-balance-tooltip.tsx'

type Props = {
  /** All that hold the currency. */
  accounts: readonly AccountLike[]
  account: AccountLike
  currency: CryptoOrTokenCurrency
  unit: Unit
  range: PortfolioRange
  chartColor: string
}

/** What the user has held of one currency over time. */
export function AssetBalanceChart({ accounts, account, currency, unit, range, chartColor }: Props) {
  const locale = useAppSelector(localeSelector)
  const isDiscreet = useAppSelector(discreetModeSelector)
  const moneyUnit = useAppSelector(counterValueCurrencySelector).units[0]
  const wantsMoneyFirst = useAppSelector(countervalueFirstSelector)
  const { history, countervalueAvailable, ...changes } = useCurrencyBalanceHistory({
    currency,
    range,
  })
  const dayChange = useHeldDayChange(accounts)
  const isMoneyFirst = wantsMoneyFirst && countervalueAvailable
  const shownUnit = isMoneyFirst ? moneyUnit : unit
  return (
    <Box gap={24}>
      <AssetBalanceChartHeader
        account={account}
        unit={unit}
        moneyUnit={moneyUnit}
        last={history.at(-1)}
        isMoneyFirst={isMoneyFirst}
        isAvailable={countervalueAvailable}
        cryptoChange={changes.cryptoChange}
        countervalueChange={range === 'day' ? dayChange : changes.countervalueChange}
      />
      {TOKENS_WITHOUT_GRAPH.includes(currency.id) ? (
        <MissingChart magnitude={moneyUnit.magnitude} range={range} />
      ) : (
        <BalanceChart
          magnitude={shownUnit.magnitude}
          color={chartColor}
          data={history}
          height={200}
          tickXScale={range}
          valueKey={isMoneyFirst ? 'countervalue' : 'value'}
          renderTickY={value =>
            isDiscreet ? '' : formatShortAmount(shownUnit, new BigNumber(value), locale)
          }
          renderTooltip={point => (
            <AssetBalanceTooltip
              point={point}
              unit={unit}
              moneyUnit={moneyUnit}
              isMoneyFirst={isMoneyFirst}
              isAvailable={countervalueAvailable}
            />
          )}
          screenName={ChartScreenName.Asset}
        />
      )}
    </Box>
  )
}

function MissingChart({ magnitude, range }: { magnitude: number; range: PortfolioRange }) {
  const { t } = useTranslation()
  const { balanceHistory } = usePortfolioBalanceHistory()
  return (
    <>
      <Alert type="secondary">{t('graph.noGraphWarning')}</Alert>
      <PlaceholderChart magnitude={magnitude} data={balanceHistory} tickXScale={range} />
    </>
  )
}
