import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { findFamilyOfCurrencyId } from './coin-module-registry.ts'
import { familySendReceiveSupport } from './send-features.ts'

/** The family whose module serves the currency; it may differ from the one in its description. */
export function getCurrencyFamily(currency: Pick<CryptoCurrency, 'id' | 'family'>): string {
  return findFamilyOfCurrencyId(currency.id) ?? currency.family
}

export function isCurrencySupported(currency: Pick<CryptoCurrency, 'id'>): boolean {
  return findFamilyOfCurrencyId(currency.id) !== undefined
}

export function listSupportedCryptoCurrencies(): CryptoCurrency[] {
  return listCryptoCurrencies(true).filter(isCurrencySupported)
}

/** Whether the user may be offered accounts of this currency. */
export function isCurrencyEnabled(currency: CryptoCurrency): boolean {
  return isCurrencySupported(currency) && familySendReceiveSupport(currency.family).receive
}
