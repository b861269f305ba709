import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import { coinColors } from '../tokens/coin-colors.ts'

/** Its coin is better known than the chain, and stands for all dollars of that name. */
const namedByCoin = ['arc']

/** A coin's mark goes by its name first, since tickers are not unique. */
const coins = listCryptoCurrencies().map(
  ({ id, ticker }) =>
    [
      id,
      [...(namedByCoin.includes(id) ? [] : [id.replaceAll('_', '-')]), ticker.toLowerCase()],
    ] as const,
)

/** Tokens are known by their ids: a worthless one may carry any ticker. Each network has its own. */
const knownTokens = [
  {
    mark: 'usdc',
    color: coinColors.usdc,
    ids: [
      'ethereum/erc20/usd__coin',
      'arbitrum/erc20/usd_coin',
      'base/erc20/usd_coin',
      'celo/erc20/usd_coin',
      'solana/spl/EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v',
      'sui/coin/0xdba34672e30cb065b1f93e3ab55318768fd6fef66c15942c9f7cb846e2f900e7::usdc::USDC',
      'aptos/fungible_asset/0xbae207659db88bea0cbead6da0ed00aac12edcdda169e591cd41c94180b46f3b',
      'algorand/asa/31566704',
      'hedera/hts/usd_coin_0.0.456858',
      'stellar/asset/usdc:ga5zsejyb37jrc5avcia5mop4rhtm335x2kgx3ihojapp5re34k4kzvn',
    ],
  },
  {
    mark: 'usdt',
    color: coinColors['tether-usdt'],
    ids: [
      'ethereum/erc20/usd_tether__erc20_',
      'tron/trc20/TR7NHqjeKQxGTCi8q8ZY4pL8otSzgjLj6t',
      'algorand/asa/312769',
      'solana/spl/Es9vMFrzaCERmJfrF4H2FYD4KCoNkY11McCe8BenwNYB',
      'ton/jetton/eqcxe6mutqjkfngfarotkot1lzbdiix1kcixrv7nw2id_sds',
    ],
  },
  { mark: 'dai', color: coinColors.dai, ids: ['ethereum/erc20/dai_stablecoin_v2_0'] },
  { mark: 'link', color: coinColors.chainlink, ids: ['ethereum/erc20/chainlink'] },
]

export const knownTokenColors: ReadonlyMap<string, string> = new Map(
  knownTokens.flatMap(({ ids, color }) => ids.map(id => [id, color])),
)

/** Under which names the collection of marks may have that of a coin or token, the surest first. */
export const coinMarkNames: ReadonlyMap<string, readonly string[]> = new Map([
  ...coins,
  ...knownTokens.flatMap(({ ids, mark }) => ids.map(id => [id, [mark]] as const)),
])
