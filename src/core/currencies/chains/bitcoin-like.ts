import type { CryptoCurrency, ExplorerView } from '../currency.ts'
import { defineCoin, defineTestNetwork, explorer, unit } from './define-coin.ts'

const bitcoin = defineCoin({
  id: 'bitcoin',
  name: 'Bitcoin',
  ticker: 'BTC',
  coinType: 0,
  color: '#f7931a',
  units: [
    unit('BTC', 8, 'bitcoin'),
    unit('mBTC', 5, 'mBTC'),
    unit('bit', 2),
    unit('sat', 0, 'satoshi'),
  ],
  explorer: explorer('mempool.space'),
})

type Fork = Pick<CryptoCurrency, 'id' | 'name' | 'ticker' | 'coinType' | 'color'> & {
  managerAppName?: string
  explorer?: ExplorerView
}

const fork = (coin: Fork) =>
  defineCoin({
    ...coin,
    family: bitcoin.family,
    units: [unit(coin.ticker, 8), unit('sat', 0, 'satoshi')],
  })

const zcash = fork({
  id: 'zcash',
  name: 'Zcash',
  ticker: 'ZEC',
  coinType: 133,
  color: '#3790ca',
  explorer: blockchair('zcash'),
})

/** SLIP-44 gives all test networks the same number. */
const TEST_COIN_TYPE = 1

export const bitcoinLikeCurrencies: CryptoCurrency[] = [
  bitcoin,
  fork({
    id: 'bitcoin_cash',
    name: 'Bitcoin Cash',
    ticker: 'BCH',
    coinType: 145,
    color: '#3ca569',
    explorer: blockchair('bitcoin-cash'),
  }),
  fork({
    id: 'litecoin',
    name: 'Litecoin',
    ticker: 'LTC',
    coinType: 2,
    color: '#345d9d',
    explorer: blockchair('litecoin'),
  }),
  fork({
    id: 'dogecoin',
    name: 'Dogecoin',
    ticker: 'DOGE',
    coinType: 3,
    color: '#c2a633',
    explorer: blockchair('dogecoin'),
  }),
  fork({
    id: 'dash',
    name: 'Dash',
    ticker: 'DASH',
    coinType: 5,
    color: '#008de4',
    explorer: blockchair('dash'),
  }),
  zcash,
  fork({
    id: 'digibyte',
    name: 'DigiByte',
    ticker: 'DGB',
    coinType: 20,
    color: '#0066cc',
    managerAppName: 'Digibyte',
    explorer: explorer('digiexplorer.info'),
  }),
  fork({
    id: 'qtum',
    name: 'Qtum',
    ticker: 'QTUM',
    coinType: 2301,
    color: '#2e9ad0',
    explorer: explorer('qtum.info'),
  }),
  fork({
    id: 'decred',
    name: 'Decred',
    ticker: 'DCR',
    coinType: 42,
    color: '#2970ff',
    explorer: explorer('dcrdata.decred.org'),
  }),
  fork({
    id: 'bitcoin_gold',
    name: 'Bitcoin Gold',
    ticker: 'BTG',
    coinType: 156,
    color: '#eba809',
    explorer: explorer('explorer.bitcoingold.org/insight'),
  }),
  fork({
    id: 'komodo',
    name: 'Komodo',
    ticker: 'KMD',
    coinType: 141,
    color: '#326464',
    explorer: explorer('kmdexplorer.io'),
  }),
  fork({
    id: 'zencash',
    name: 'Horizen',
    ticker: 'ZEN',
    coinType: 121,
    color: '#152f5c',
    explorer: explorer('explorer.horizen.io'),
  }),

  // No longer served, but still named by old accounts and rates.
  fork({ id: 'zcoin', name: 'Firo', ticker: 'FIRO', coinType: 136, color: '#9b1c2e' }),
  fork({ id: 'zclassic', name: 'ZClassic', ticker: 'ZCL', coinType: 147, color: '#c87035' }),
  fork({ id: 'nix', name: 'NIX', ticker: 'NIX', coinType: 400, color: '#344cff' }),
  fork({
    id: 'game_credits',
    name: 'GameCredits',
    ticker: 'GAME',
    coinType: 101,
    color: '#24485d',
  }),
  fork({
    id: 'bitcoin_private',
    name: 'Bitcoin Private',
    ticker: 'BTCP',
    coinType: 183,
    color: '#2f2c49',
  }),

  defineTestNetwork(bitcoin, {
    id: 'bitcoin_testnet',
    name: 'Bitcoin Testnet',
    coinType: TEST_COIN_TYPE,
    managerAppName: 'Bitcoin Test',
    explorerViews: [explorer('mempool.space/testnet')],
  }),
  defineTestNetwork(bitcoin, {
    id: 'bitcoin_regtest',
    name: 'Bitcoin Regtest',
    coinType: TEST_COIN_TYPE,
    managerAppName: 'Bitcoin Test',
  }),
  defineTestNetwork(zcash, {
    id: 'zcash_testnet',
    name: 'Zcash Testnet',
    coinType: TEST_COIN_TYPE,
  }),
  defineTestNetwork(zcash, {
    id: 'zcash_regtest',
    name: 'Zcash Regtest',
    coinType: TEST_COIN_TYPE,
  }),
]

function blockchair(chain: string): ExplorerView {
  return explorer(`blockchair.com/${chain}`, 'transaction/$hash')
}
