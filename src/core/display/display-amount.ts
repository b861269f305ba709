import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'

const cryptoMagnitudes: Partial<Record<string, number>> = { BTC: 8, ETH: 18, USDC: 6, USDT: 6 }

type DisplayAmount = {
  /** Decimal text in whole coins. A plus sign is kept. */
  value: string
  /** Such as "usdc". */
  currency: string
  /** "fiat", or any kind of crypto currency. */
  kind: string
  locale: string
  discreet?: boolean
}

/** For amounts of services that know currencies only by their codes. */
export function formatDisplayAmount(amount: DisplayAmount): string {
  const { value, currency, kind, locale, discreet = false } = amount
  const unit = kind === 'fiat' ? getFiatUnit(currency) : getCryptoUnit(currency)
  return formatCurrencyUnit(unit, new BigNumber(value).shiftedBy(unit.magnitude), {
    locale,
    discreet,
    showCode: true,
    alwaysShowSign: value.startsWith('+'),
  })
}

function getFiatUnit(currency: string): Unit {
  const code = currency.toUpperCase()
  return findFiatCurrency(code)?.units[0] ?? { name: code, code, magnitude: 2 }
}

function getCryptoUnit(currency: string): Unit {
  const code = currency.toUpperCase()
  return { name: code, code, magnitude: cryptoMagnitudes[code] ?? 8 }
}
