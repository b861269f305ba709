import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import {
  TableCellContent,
  TableCellContentDescription,
  TableCellItem,
} from '#design/norva/tables/table-cell-item.tsx'
import { RowButton } from '#design/norva/tables/table-rows.tsx'
import { CryptoCurrencyIcon } from '#design/wallet/currency/crypto-currency-icon.tsx'
import {
  trendColors,
  usePercentageTrend,
} from '#renderer/screens/balance/price/percentage-trend.ts'
import { getPriceDigits } from '#renderer/screens/balance/price/price-digits.ts'
import { useUnitPrice } from '#renderer/screens/balance/price/use-unit-price.ts'
import {
  AmountText,
  CounterValueCell,
  CryptoAmountCell,
} from '#renderer/screens/history/rows/amount-cells.tsx'
import { TruncatedTextWithTooltip } from '#renderer/screens/history/rows/truncated-text-with-tooltip.tsx'
import {
  counterValueCurrencySelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { AssetRow } from './asset-entry.ts'

type Props = { row: AssetRow }

export function AssetNameCell({ row: { currency, isPlaceholder } }: Props) {
  const { shouldDisplayAggregatedAssets } = useWallet40Flags('desktop')
  const { id, name, ticker } = currency
  return (
    <TableCellItem>
      {isPlaceholder || shouldDisplayAggregatedAssets ? (
        <CryptoIcon talisoId={id} ticker={ticker} size={40} />
      ) : (
        <CryptoCurrencyIcon currency={currency} size={40} />
      )}
      <TableCellContent>
        <TruncatedTextWithTooltip as={RowButton} text={name} className="body-2" />
        <TableCellContentDescription>{ticker}</TableCellContentDescription>
      </TableCellContent>
    </TableCellItem>
  )
}

/**
 * The market also knows prices of what the user does not hold. The wallet knows those of the currencies
 * held, which need not be the one that names the asset.
 */
export function AssetPriceCell({ row: { currency, accounts, marketPrice } }: Props) {
  const [holder] = accounts
  const held = holder ? getAccountCurrency(holder) : currency
  const { counterValue, counterValueCurrency } = useUnitPrice(held)
  const unit = counterValueCurrency.units[0]
  const locale = useAppSelector(localeSelector)
  const price =
    marketPrice === undefined ? counterValue : new BigNumber(marketPrice).shiftedBy(unit.magnitude)
  const format = { locale, showCode: true }
  return (
    <AmountText
      text={
        price ? formatCurrencyUnit(unit, price, { ...format, ...getPriceDigits(unit, price) }) : '-'
      }
    />
  )
}

export const AssetBalanceCell = ({ row: { currency, balance } }: Props) => (
  <CryptoAmountCell currency={currency} balance={balance} />
)

/** The value was summed up from the currencies held: there may be no price for the one that names them. */
export function AssetValueCell({ row: { currency, balance, value, isPlaceholder } }: Props) {
  const { units } = useAppSelector(counterValueCurrencySelector)
  const write = useAmountWriter()
  return value || isPlaceholder ? (
    <AmountText text={write(units[0], value)} />
  ) : (
    <CounterValueCell currency={currency} balance={balance} />
  )
}

export function AssetTrendCell({ row: { balance, value, trend, isPlaceholder } }: Props) {
  const { percentageText, variant } = usePercentageTrend({ percentage: trend })
  if (isPlaceholder) return <AmountText className="text-muted" text="0.00%" />
  // Of what has no price, nobody knows that it has not moved.
  const isUnknown = trend === null || (balance > 0 && value === 0)
  if (isUnknown) return <AmountText className="text-muted" text="-" />
  return <AmountText className={trendColors[variant]} text={percentageText} />
}
