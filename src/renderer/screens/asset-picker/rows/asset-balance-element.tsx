import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency, Unit } from '#core/currencies/currency.ts'
import {
  ListItemContent,
  ListItemDescription,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { useFormattedCounterValue } from '#renderer/screens/history/rows/amount-cells.tsx'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'

type Props = {
  currency: CryptoOrTokenCurrency
  /** In the smallest unit of `currency`. */
  balance: BigNumber
  fiatValue: number | undefined
}

/** What the user holds. Nothing is shown for nothing. */
export function AssetBalanceElement(props: Props) {
  return !props.balance.isZero() && props.fiatValue ? <Balance {...props} /> : null
}

function Balance({ currency, balance }: Props) {
  const write = useAmountWriter()
  return (
    <ListItemContent>
      <ListItemTitle>{useFormattedCounterValue(currency, balance)}</ListItemTitle>
      <ListItemDescription>{write(currency.units[0] as Unit, balance)}</ListItemDescription>
    </ListItemContent>
  )
}
