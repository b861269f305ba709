import { findCryptoCurrencyById } from './crypto-currencies.ts'

export type Unit = {
  name: string
  code: string
  magnitude: number
  /** Written "$1", not "1 $". */
  prefixCode?: boolean
  /** Written "1.50", not "1.5". */
  showAllDigits?: boolean
}

/** Page addresses of one block explorer. A view lacks the pages that its explorer lacks. */
export type ExplorerView = {
  tx?: string
  address?: string
  token?: string
  stakePool?: string
}

/** The first is the display unit, the last the smallest one. */
export type Units = [Unit, ...Unit[]]

export type CryptoCurrency = {
  type: 'CryptoCurrency'
  id: string
  name: string
  ticker: string
  family: string
  units: Units
  /** The level of derivation paths that stands for the coin: SLIP-44 numbers them. */
  coinType: number
  /** The app that the device needs to hold accounts of this currency. */
  managerAppName: string
  /** The scheme of payment URIs. */
  scheme: string
  color: string
  explorerViews: ExplorerView[]
  /** Seconds between blocks, where fees are worth refreshing with each block. */
  blockAvgTime?: number
  isTestnetFor?: string
  ethereumLikeInfo?: { chainId: number }
}

export type TokenCurrency = {
  type: 'TokenCurrency'
  /** `<parent currency id>/<token type>/<name>` */
  id: string
  name: string
  ticker: string
  units: Units
  contractAddress: string
  /** Where one address issues several tokens. */
  tokenIdentifier?: string
  parentCurrencyId: string
  tokenType: string
  delisted?: boolean
}

export type FiatCurrency = {
  type: 'FiatCurrency'
  name: string
  ticker: string
  symbol: string
  units: Units
}

export type CryptoOrTokenCurrency = CryptoCurrency | TokenCurrency
export type Currency = CryptoOrTokenCurrency | FiatCurrency

export function isTokenCurrency(currency: Currency): currency is TokenCurrency {
  return currency.type === 'TokenCurrency'
}

const COLORLESS = '#999'

export function getCurrencyColor(currency: Currency): string {
  if (currency.type === 'FiatCurrency') return COLORLESS
  const colored = isTokenCurrency(currency)
    ? findCryptoCurrencyById(currency.parentCurrencyId)
    : currency
  return colored?.color ?? COLORLESS
}
