import { BigNumber } from '#core/amounts/big-number.ts'
import { useCalculate } from '#core/countervalues/use-countervalues.tsx'
import type { Currency } from '#core/currencies/currency.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { TruncatedTextWithTooltip } from './truncated-text-with-tooltip.tsx'

type AmountCellProps = {
  currency: Currency
  /** In the smallest unit of `currency`. */
  balance: BigNumber | number
  alwaysShowSign?: boolean | undefined
  className?: string | undefined
}

export function CryptoAmountCell({
  currency,
  balance,
  alwaysShowSign = false,
  className,
}: AmountCellProps) {
  const write = useAmountWriter({ alwaysShowSign })
  return <AmountText text={write(currency.units[0], balance)} className={className} />
}

export function CounterValueCell({
  currency,
  balance,
  className,
  ...options
}: AmountCellProps & { date?: Date | undefined }) {
  const text = useFormattedCounterValue(currency, balance, options)
  return <AmountText text={text} className={className} />
}

export const AmountText = ({
  text,
  className,
}: {
  text: string
  className?: string | undefined
}) => (
  <TruncatedTextWithTooltip text={text} className={cn('text-end body-2 tabular-nums', className)} />
)

/** What the amount is worth to the user, now or at a date; a dash without a price. */
export function useFormattedCounterValue(
  currency: Currency,
  amount: BigNumber | number,
  {
    date,
    alwaysShowSign = false,
  }: { date?: Date | undefined; alwaysShowSign?: boolean | undefined } = {},
): string {
  const to = useAppSelector(counterValueCurrencySelector)
  const write = useAmountWriter({ alwaysShowSign })
  const value = useCalculate({
    from: currency,
    to,
    value: new BigNumber(amount).toNumber(),
    disableRounding: true,
    ...(date && { date }),
  })
  return value === undefined ? '-' : write(to.units[0], value)
}
