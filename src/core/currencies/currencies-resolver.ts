import type { CryptoCurrency } from './currency.ts'

export type CurrenciesResolver = {
  getCryptoCurrencyById(id: string): CryptoCurrency
  findCryptoCurrencyById(id: string): CryptoCurrency | undefined
  findCryptoCurrencyByScheme(scheme: string): CryptoCurrency | undefined
  listCryptoCurrencies(withTestnets?: boolean): CryptoCurrency[]
  hasCryptoCurrencyId(id: string): boolean
}

let installed: CurrenciesResolver | undefined

export function setCurrenciesResolver(resolver: CurrenciesResolver): void {
  installed = resolver
}

export function getCurrenciesResolver(): CurrenciesResolver {
  if (!installed) {
    throw new Error(
      'Framework currencies resolver not initialized. Call setCurrenciesResolver() at bootstrap.',
    )
  }
  return installed
}
