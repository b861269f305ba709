import type { FiatCurrency } from './currency.ts'

const excludedTickers = new Set('AFN BYN CUC CUP IRR IQD KPW RUB SDG SYP MMK'.split(' '))

const names = new Intl.DisplayNames('en', { type: 'currency' })
const tickers = new Set(Intl.supportedValuesOf('currency'))
const known = new Map<string, FiatCurrency>()

/** No countervalues are offered in these currencies. */
export function isExcludedFiat(ticker: string): boolean {
  return excludedTickers.has(ticker)
}

export function findFiatCurrency(ticker: string): FiatCurrency | undefined {
  if (!known.has(ticker) && tickers.has(ticker)) known.set(ticker, describeFiat(ticker))
  return known.get(ticker)
}

export function listFiatCurrencies(): FiatCurrency[] {
  return [...tickers].flatMap(ticker => findFiatCurrency(ticker) ?? [])
}

function describeFiat(ticker: string): FiatCurrency {
  const name = names.of(ticker) ?? ticker
  const format = new Intl.NumberFormat('en', { style: 'currency', currency: ticker })
  const symbol = format.formatToParts(0).find(part => part.type === 'currency')?.value ?? ticker
  const magnitude = format.resolvedOptions().maximumFractionDigits ?? 2
  const prefixCode = symbol !== ticker && isWrittenFirstAtHome(ticker)
  const unit = { name, code: symbol, magnitude, prefixCode, showAllDigits: true }
  return { type: 'FiatCurrency', name, ticker, symbol, units: [unit] }
}

/** Whether people who pay with it write "$1" or "1 €". */
function isWrittenFirstAtHome(ticker: string): boolean {
  // A currency's first two letters name its country; the euro's home writes its sign behind.
  const country = ticker === 'EUR' ? 'DE' : ticker.slice(0, 2)
  const home = new Intl.Locale(`und-${country}`).maximize()
  const format = new Intl.NumberFormat(home, { style: 'currency', currency: ticker })
  const order = format.formatToParts(0).map(part => part.type)
  return order.indexOf('currency') < order.indexOf('integer')
}
