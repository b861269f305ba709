import { useState } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency, Unit } from '#core/currencies/currency.ts'
import { formatShortAmount } from '#core/display/amount-text.ts'
import { useCounterValueCurrency } from '#design/host/host.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { Card } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { timeRangeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useAccountBalanceHistory, usePortfolioBalanceHistory } from './balance-histories.ts'
import { BalanceSummaryHeader } from './balance-summary-header.tsx'
import { BalanceChart, type ChartValueKey } from './chart/balance-chart.tsx'
import { PlaceholderChart } from './chart/placeholder-chart.tsx'
import { GalleryWallet } from './gallery-wallet.tsx'
import { CurrencyPrice } from './price/currency-price.tsx'

export const Portfolio = () => (
  <GalleryWallet>
    <PortfolioCard />
  </GalleryWallet>
)

function PortfolioCard() {
  const unit = useCounterValueCurrency().units[0]
  const range = useAppSelector(timeRangeSelector)
  const { balanceHistory, balanceAvailable, countervalueChange } = usePortfolioBalanceHistory()
  return (
    <Card p={5} gap={16}>
      <BalanceSummaryHeader
        totalBalance={balanceHistory.at(-1)?.value ?? 0}
        valueChange={countervalueChange}
        isAvailable={balanceAvailable}
        unit={unit}
      />
      <BalanceChart
        data={balanceHistory}
        height={250}
        color="wallet"
        tickXScale={range}
        magnitude={unit.magnitude}
        renderTickY={value => formatShortAmount(unit, new BigNumber(value))}
        renderTooltip={({ date, value }) => (
          <>
            <FormattedAmount fontSize={5} fontWeight="semiBold" val={value} unit={unit} showCode />
            <Text fontSize={3} color="neutral.c70">
              {date.toLocaleDateString('en')}
            </Text>
          </>
        )}
      />
    </Card>
  )
}

export const Account = () => (
  <GalleryWallet>
    <AccountChart />
  </GalleryWallet>
)

/** Slides between the coins and what they are worth. */
function AccountChart() {
  const account = useAppSelector(accountsSelector)[1]
  const [valueKey, setValueKey] = useState<ChartValueKey>('countervalue')
  const dollars = useCounterValueCurrency().units[0]
  const { history } = useAccountBalanceHistory({ account: account as never, range: 'month' })
  const unit = valueKey === 'value' ? (account?.currency.units[0] as Unit) : dollars
  return (
    <Card p={5} gap={16}>
      <button
        type="button"
        onClick={() => setValueKey(valueKey === 'value' ? 'countervalue' : 'value')}
      >
        {valueKey}
      </button>
      <BalanceChart
        data={history}
        valueKey={valueKey}
        height={200}
        color="orange"
        tickXScale="month"
        magnitude={unit.magnitude}
        renderTickY={value => formatShortAmount(unit, new BigNumber(value))}
      />
    </Card>
  )
}

export const Pieces = () => (
  <GalleryWallet>
    <SmallPieces />
  </GalleryWallet>
)

function SmallPieces() {
  const currencies = useAppSelector(accountsSelector).map(
    ({ currency }): CryptoCurrency => currency,
  )
  const { balanceHistory } = usePortfolioBalanceHistory()
  return (
    <Card p={5} gap={16}>
      {currencies.map(currency => (
        <CurrencyPrice
          key={currency.id}
          from={currency}
          withEquality
          withActivityCurrencyColor
          fontSize={4}
        />
      ))}
      <PlaceholderChart data={balanceHistory} tickXScale="month" magnitude={2} />
    </Card>
  )
}
