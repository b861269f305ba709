import type { TokenCurrency } from '#core/currencies/currency.ts'
import { makeToken, type TokenWords } from '../../../make-token.ts'
import { tokenMarkets } from '../../../services/price-table-tokens.ts'

export type ChainRow = {
  currencyId: string
  chainId: number
  /** Its name at the maker's explorer; the others have an explorer of the public kind. */
  explorerId?: string
  /** Wei. */
  baseFee: bigint
  dataFeePerByte?: bigint
  wrappedCoin: { address: string; name: string; symbol: string }
  hasStaking?: boolean
  /** Where the device has the key of an account, when it is not where Ethereum's are. */
  pathOf?(account: number): number[]
  tokens: TokenCurrency[]
}

const GWEI = 10n ** 9n

const token = (chain: string, slug: string, words: TokenWords, contractAddress: string) =>
  makeToken(`${chain}/erc20/${slug}`, words, contractAddress)

/** What nobody should be fooled or stopped by: the second account of the test phrase holds them. */
export const oddTokens: TokenCurrency[] = [
  token(
    'ethereum',
    'hostile_name',
    ['<img src=x onerror=alert(1)>\u202Egnp.exe {{name}}', '<b>USDC\u200B</b>', 18],
    '0x00000000000000000000000000000000000bAD01',
  ),
  token(
    'ethereum',
    'whole_pieces',
    ['Whole Pieces', 'PIECE', 0],
    '0x00000000000000000000000000000000000Bad02',
  ),
  token(
    'ethereum',
    'finest_dust',
    ['Finest Dust', 'DUST77', 77],
    '0x00000000000000000000000000000000000bAD03',
  ),
]

const wellKnown = tokenMarkets
  .map(market => market.token)
  .filter(({ ticker }) => ['USDT', 'USDC', 'DAI', 'LINK'].includes(ticker))

const dollars: TokenWords = ['USD Coin', 'USDC', 6]
const baseTokens = [
  token('base', 'usd_coin', dollars, '0x833589fCD6eDb6E08f4c7C32D4f71b54bdA02913'),
]
const arbitrumTokens = [
  token('arbitrum', 'usd_coin', dollars, '0xaf88d065e77c8cC2239327C5EDb3A432268e5831'),
]
const layerTokens = [...baseTokens, ...arbitrumTokens]

export const chainRows: ChainRow[] = [
  {
    currencyId: 'ethereum',
    chainId: 1,
    explorerId: 'eth',
    baseFee: 10n * GWEI,
    wrappedCoin: {
      address: '0xC02aaA39b223FE8D0A0e5C4F27eAD9083C756Cc2',
      name: 'Wrapped Ether',
      symbol: 'WETH',
    },
    tokens: [...wellKnown, ...oddTokens],
  },
  {
    currencyId: 'base',
    chainId: 8453,
    baseFee: GWEI / 100n,
    dataFeePerByte: GWEI,
    wrappedCoin: {
      address: '0x4200000000000000000000000000000000000006',
      name: 'Wrapped Ether',
      symbol: 'WETH',
    },
    tokens: baseTokens,
  },
  {
    currencyId: 'arbitrum',
    chainId: 42161,
    baseFee: GWEI / 100n,
    wrappedCoin: {
      address: '0x82aF49447D8a07e3bd95BD0d56f35241523fBab1',
      name: 'Wrapped Ether',
      symbol: 'WETH',
    },
    tokens: arbitrumTokens,
  },
  {
    currencyId: 'monad',
    chainId: 143,
    baseFee: 50n * GWEI,
    wrappedCoin: {
      address: '0x3bd359C1119dA7Da1D913D1C4D2B7c461115433A',
      name: 'Wrapped MON',
      symbol: 'WMON',
    },
    hasStaking: true,
    tokens: [],
  },
  {
    currencyId: 'bsc',
    chainId: 56,
    explorerId: 'bnb',
    baseFee: GWEI / 10n,
    wrappedCoin: {
      address: '0xbb4CdB9CBd36B01bD1cBaEBF2De08d9173bc095c',
      name: 'Wrapped BNB',
      symbol: 'WBNB',
    },
    tokens: [],
  },
  {
    currencyId: 'polygon',
    chainId: 137,
    explorerId: 'matic',
    baseFee: 30n * GWEI,
    wrappedCoin: {
      address: '0x0d500B1d8E8eF31E21C99d1Db9A6444d3ADf1270',
      name: 'Wrapped POL',
      symbol: 'WPOL',
    },
    tokens: [],
  },
  {
    currencyId: 'avalanche_c_chain',
    chainId: 43114,
    explorerId: 'avax',
    baseFee: 25n * GWEI,
    wrappedCoin: {
      address: '0xB31f66AA3C1e785363F0875A1B74E27b85FD66c7',
      name: 'Wrapped AVAX',
      symbol: 'WAVAX',
    },
    tokens: [],
  },
]

/** Those that the wallet does not have from elsewhere. */
export { layerTokens as tokens, oddTokens as unpricedTokens }
