import { useMemo } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { formatShortAmount } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import { Box } from '#design/older/layout/box.tsx'
import {
  TOKENS_WITHOUT_GRAPH,
  useAccountBalanceHistory,
  usePortfolioBalanceHistory,
} from '#renderer/screens/balance/balance-histories.ts'
import { BalanceChart, ChartScreenName } from '#renderer/screens/balance/chart/balance-chart.tsx'
import { PlaceholderChart } from '#renderer/screens/balance/chart/placeholder-chart.tsx'
import { useHeldDayChange } from '#renderer/screens/balance/price/use-held-day-change.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import {
  counterValueCurrencySelector,
  discreetModeSelector,
  localeSelector,
  timeRangeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AccountBalanceHeader } from './account-balance-header.tsx'
import { BalancePointTooltip } from './balance-point-tooltip.tsx'

type Props = {
  account: AccountLike
  mainAccount: Account
  chartColor: string
  countervalueFirst: boolean
  setCountervalueFirst(isFirst: boolean): void
}

export function AccountBalanceSummary(props: Props) {
  const { account, mainAccount, chartColor, setCountervalueFirst } = props
  const counterValue = useAppSelector(counterValueCurrencySelector)
  const discreetMode = useAppSelector(discreetModeSelector)
  const locale = useAppSelector(localeSelector)
  const range = useAppSelector(timeRangeSelector)
  const coinUnit = useAccountUnit(account)
  const balance = useAccountBalanceHistory({ account, range })
  const dayChange = useHeldDayChange(useMemo(() => [account], [account]))
  const { history, countervalueAvailable: isAvailable } = balance
  const isMoneyFirst = props.countervalueFirst && isAvailable
  const moneyUnit = counterValue.units[0]
  const shownUnit = isMoneyFirst ? moneyUnit : coinUnit
  const Footer = getFamilyUiModule(
    getCurrencyFamily(mainAccount.currency),
  )?.AccountBalanceSummaryFooter
  return (
    <Box gap={20}>
      <AccountBalanceHeader
        account={account}
        counterValue={counterValue}
        isAvailable={isAvailable}
        cryptoChange={balance.cryptoChange}
        countervalueChange={range === 'day' ? dayChange : balance.countervalueChange}
        last={history.at(-1)}
        countervalueFirst={isMoneyFirst}
        setCountervalueFirst={setCountervalueFirst}
      />
      {TOKENS_WITHOUT_GRAPH.includes(getAccountCurrency(account).id) ? (
        <MissingChart magnitude={moneyUnit.magnitude} />
      ) : (
        <BalanceChart
          height={200}
          color={chartColor}
          data={history}
          valueKey={isMoneyFirst ? 'countervalue' : 'value'}
          magnitude={shownUnit.magnitude}
          tickXScale={range}
          screenName={ChartScreenName.Account}
          renderTickY={value =>
            discreetMode ? '' : formatShortAmount(shownUnit, new BigNumber(value), locale)
          }
          renderTooltip={point => (
            <BalancePointTooltip
              point={point}
              coinUnit={coinUnit}
              moneyUnit={isAvailable ? moneyUnit : undefined}
              isMoneyFirst={isMoneyFirst}
            />
          )}
        />
      )}
      {Footer && (
        <Footer account={account} counterValue={counterValue} discreetMode={discreetMode} />
      )}
    </Box>
  )
}

function MissingChart({ magnitude }: { magnitude: number }) {
  const { t } = useTranslation()
  const range = useAppSelector(timeRangeSelector)
  const { balanceHistory } = usePortfolioBalanceHistory()
  return (
    <>
      <Alert type="secondary">{t('graph.noGraphWarning')}</Alert>
      <PlaceholderChart data={balanceHistory} magnitude={magnitude} tickXScale={range} />
    </>
  )
}
