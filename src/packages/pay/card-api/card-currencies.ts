/** The wallet's currencies by the issuer's ticker and network. */
const currencyIds: Record<string, string | undefined> = {
  'btc bitcoin': 'bitcoin',
  'eth ethereum': 'ethereum',
  'sol solana': 'solana',
  'xrp ripple': 'ripple',
  'usdc ethereum': 'ethereum/erc20/usd__coin',
  'usdt ethereum': 'ethereum/erc20/usd_tether__erc20_',
}

/** The issuer's pairs, such as "btc.bitcoin", and the wallet's currency of each. */
export const listCardCurrencies = (): [pair: string, currencyId: string][] =>
  Object.entries(currencyIds).map(([pair, id = '']) => [pair.replace(' ', '.'), id])

const tickers = new Set(Object.keys(currencyIds).map(pair => pair.split(' ')[0]))

export function findCardCurrencyId(
  ticker: string | null | undefined,
  network: string | null | undefined,
): string | undefined {
  return currencyIds[`${ticker} ${network}`.toLowerCase()]
}

/** Whether the card can be paid with it, on any network or on this one. */
export function isCardCurrency(ticker: string, network?: string): boolean {
  return network === undefined
    ? tickers.has(ticker.toLowerCase())
    : findCardCurrencyId(ticker, network) !== undefined
}
