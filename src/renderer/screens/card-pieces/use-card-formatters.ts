import { useMemo } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { WriteCardAmount } from '#packages/pay/flow-pay-card/card-amounts.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

export type CardFormatters = { amount: WriteCardAmount; date(date: Date): string; locale: string }

/** As the user's settings want it, discreet mode included. */
export function useCardFormatters(): CardFormatters {
  const locale = useAppSelector(localeSelector)
  const write = useAmountWriter({ disableRounding: true })
  const writeGain = useAmountWriter({ disableRounding: true, alwaysShowSign: true })
  return useMemo(
    () => ({
      amount(value, currency, kind) {
        const amount = new BigNumber(value)
        const unit = findUnit(amount, currency, kind)
        return (value.startsWith('+') ? writeGain : write)(unit, amount.shiftedBy(unit.magnitude))
      },
      date: date => date.toLocaleDateString(locale, { dateStyle: 'medium' }),
      locale,
    }),
    [locale, write, writeGain],
  )
}

/** The issuer may name coins that the wallet does not know: they keep all decimals that they have. */
function findUnit(amount: BigNumber, currency: string, kind: 'fiat' | 'crypto'): Unit {
  const code = currency.toUpperCase()
  const fiat = kind === 'fiat' ? findFiatCurrency(code) : undefined
  return fiat?.units[0] ?? { name: code, code, magnitude: amount.decimalPlaces() ?? 0 }
}
