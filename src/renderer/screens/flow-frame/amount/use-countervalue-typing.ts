import { useEffect, useEffectEvent, useState } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import type { Currency } from '#core/currencies/currency.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Typed = { countervalue: BigNumber; amount: BigNumber }

/** The same amount in the user's own currency, to read and to type; nothing without a rate. */
export function useCountervalueTyping(
  currency: Currency,
  amount: BigNumber,
  onChange: (amount: BigNumber) => void,
) {
  const to = useAppSelector(counterValueCurrencySelector)
  const convert = useCalculateCountervalueCallback({ to })
  const [typed, setTyped] = useState<Typed>()
  const unit = to.units[0]
  const rate = convert(currency, new BigNumber(1))

  const type = (countervalue: BigNumber) => {
    if (!rate?.gt(0)) return
    const amount = countervalue.div(rate).integerValue(BigNumber.ROUND_DOWN)
    setTyped({ countervalue, amount })
    onChange(amount)
  }

  // Who has typed money means money, also when it comes to other coins by now.
  const followRate = useEffectEvent(() => {
    if (typed?.amount.eq(amount)) type(typed.countervalue)
  })
  const latestRate = rate?.toFixed()
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each rate
  useEffect(() => followRate(), [latestRate])

  if (!rate?.gt(0)) return undefined
  return {
    unit,
    // There and back again, what was typed may differ in its last digit.
    value: typed?.amount.eq(amount)
      ? typed.countervalue
      : amount.times(rate).integerValue(BigNumber.ROUND_HALF_UP),
    onChange: type,
  }
}
