import type { TokenCurrency } from '#core/currencies/currency.ts'
import { makeToken, type TokenWords } from '../../make-token.ts'
import type { FeeCurrency } from './token-fees.ts'

const token = (slug: string, words: TokenWords, contractAddress: string) =>
  makeToken(`celo/erc20/${slug}`, words, contractAddress)

const dollar = '0x765DE816845861e75A25fCA122bb6898B8B1282a'
const usdc = '0xcebA9300f2b948710d2653dD7B07f33A8B32118C'

export const tokens: TokenCurrency[] = [
  token('celo_dollar', ['Celo Dollar', 'cUSD', 18], dollar),
  token('usd_coin', ['USD Coin', 'USDC', 6], usdc),
  // Another one that calls itself the same: they must not become one account.
  token(
    'usd_coin_bridged',
    ['USD Coin (bridged)', 'USDC', 6],
    '0x37f750B7cC259A2f741AF45294f6a16572CF5cAd',
  ),
]

export const feeCurrencies: FeeCurrency[] = [
  { address: dollar, token: dollar },
  { address: '0x2F25deB3848C207fc8E0c34035B3Ba7fC157602B', token: usdc, scale: 10n ** 12n },
]
