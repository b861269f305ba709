import { BigNumber } from '#core/amounts/big-number.ts'
import { useCalculate } from '#core/countervalues/use-countervalues.tsx'
import type { CryptoOrTokenCurrency, Currency, Unit } from '#core/currencies/currency.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

export type UnitPrice = {
  /** Of one whole unit, in the smallest unit of `counterValueCurrency`; nothing without a rate. */
  counterValue: BigNumber | undefined
  effectiveUnit: Unit
  /** One whole unit in the smallest one. */
  valueNum: number
  counterValueCurrency: Currency
}

/** What one whole unit of a currency is worth to the user; a given rate stands in for today's. */
export function useUnitPrice(
  currency: CryptoOrTokenCurrency,
  to?: Currency,
  unit?: Unit,
  rate?: BigNumber,
): UnitPrice {
  const usual = useAppSelector(counterValueCurrencySelector)
  const counterValueCurrency = to ?? usual
  const effectiveUnit = unit ?? currency.units[0]
  const valueNum = 10 ** effectiveUnit.magnitude
  const calculated = useCalculate({
    from: currency,
    to: counterValueCurrency,
    value: valueNum,
    disableRounding: true,
  })
  const counterValue = rate
    ? rate.times(valueNum)
    : calculated === undefined
      ? undefined
      : new BigNumber(calculated)
  return { counterValue, effectiveUnit, valueNum, counterValueCurrency }
}
