import { useMemo } from 'react'
import { type Currency, getCurrencyColor } from '#core/currencies/currency.ts'
import { ensureContrast } from '#design/older/kit/theme/color-functions.ts'

/** The currency's colour, such that it can be seen on the background. */
export function getContrastedCurrencyColor(currency: Currency, background?: string): string {
  const color = getCurrencyColor(currency)
  return background ? ensureContrast(color, background) : color
}

export function useContrastedCurrencyColor(currency: Currency, background?: string): string {
  return useMemo(() => getContrastedCurrencyColor(currency, background), [currency, background])
}
