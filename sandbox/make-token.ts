import type { TokenCurrency } from '#core/currencies/currency.ts'

/** Its name, its ticker, and how many digits follow the point. */
export type TokenWords = [name: string, ticker: string, magnitude: number]

/** The id begins with the chain and the kind of token, such as "celo/erc20/celo_dollar". */
export function makeToken(
  id: string,
  [name, ticker, magnitude]: TokenWords,
  contractAddress: string,
): TokenCurrency {
  const [parentCurrencyId = '', tokenType = ''] = id.split('/')
  return {
    type: 'TokenCurrency',
    id,
    name,
    ticker,
    units: [{ name, code: ticker, magnitude }],
    contractAddress,
    parentCurrencyId,
    tokenType,
  }
}
