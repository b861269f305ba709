import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import {
  ListItemContent,
  ListItemDescription,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Props = {
  currency: CryptoOrTokenCurrency
  /** In the smallest unit of `currency`. */
  balance: BigNumber
  /** Summed up from the currencies held: there may be no price for `currency` itself. */
  fiatValue: number | undefined
}

/** What the user holds. Nothing is shown for nothing. */
export function AssetBalanceElement({ currency, balance, fiatValue }: Props) {
  const { units } = useAppSelector(counterValueCurrencySelector)
  const write = useAmountWriter()
  if (balance.isZero() || !fiatValue) return null
  return (
    <ListItemContent>
      <ListItemTitle>{write(units[0], fiatValue)}</ListItemTitle>
      <ListItemDescription>{write(currency.units[0], balance)}</ListItemDescription>
    </ListItemContent>
  )
}
