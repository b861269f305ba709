import { bitcoinLikeCurrencies } from './chains/bitcoin-like.ts'
import { cosmosCurrencies } from './chains/cosmos.ts'
import { evmCurrencies } from './chains/evm.ts'
import { otherCurrencies } from './chains/other-chains.ts'
import type { CryptoCurrency } from './currency.ts'

const currencies = [
  ...bitcoinLikeCurrencies,
  ...evmCurrencies,
  ...otherCurrencies,
  ...cosmosCurrencies,
]

const byId = new Map(currencies.map(currency => [currency.id, currency]))

/** Ids that chains had before they changed their names: stored accounts may still carry them. */
const legacyIds = new Map([['elrond', 'multiversx']])

export const cryptoCurrenciesById: Readonly<Record<string, CryptoCurrency>> =
  Object.fromEntries(byId)

export function findCryptoCurrencyById(id: string): CryptoCurrency | undefined {
  return byId.get(legacyIds.get(id) ?? id)
}

export function getCryptoCurrencyById(id: string): CryptoCurrency {
  const currency = findCryptoCurrencyById(id)
  if (!currency) throw new Error(`currency with id "${id}" not found`)
  return currency
}

export function findCryptoCurrencyByScheme(scheme: string): CryptoCurrency | undefined {
  return currencies.find(currency => currency.scheme === scheme)
}

export function hasCryptoCurrencyId(id: string): boolean {
  return findCryptoCurrencyById(id) !== undefined
}

export function listCryptoCurrencies(withTestnets = false): CryptoCurrency[] {
  return currencies.filter(currency => withTestnets || !currency.isTestnetFor)
}
