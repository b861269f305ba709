import type { CryptoCurrency } from '../currency.ts'
import { defineCoin, explorer, unit } from './define-coin.ts'

type Chain = Pick<CryptoCurrency, 'id' | 'name' | 'ticker' | 'color'> & {
  /** The coin's smallest unit as the chain writes it. */
  denom: string
  magnitude?: number
  coinType?: number
  mintscan?: string
}

/** The device's Cosmos app serves all these chains; most share the keys of ATOM's coin type. */
function defineCosmosChain({ denom, magnitude = 6, mintscan, ...chain }: Chain): CryptoCurrency {
  return defineCoin({
    coinType: 118,
    ...chain,
    family: 'cosmos',
    managerAppName: 'Cosmos',
    units: [unit(chain.ticker, magnitude), unit(denom, 0)],
    explorer: mintscan ? mintscanViews(mintscan) : undefined,
  })
}

export const cosmosCurrencies: CryptoCurrency[] = [
  defineCosmosChain({
    id: 'cosmos',
    name: 'Cosmos',
    ticker: 'ATOM',
    denom: 'uatom',
    color: '#2e3148',
    mintscan: 'cosmos',
  }),
  defineCosmosChain({
    id: 'osmo',
    name: 'Osmosis',
    ticker: 'OSMO',
    denom: 'uosmo',
    color: '#493c9b',
    mintscan: 'osmosis',
  }),
  defineCosmosChain({
    id: 'crypto_org',
    name: 'Cronos POS Chain',
    ticker: 'CRO',
    denom: 'basecro',
    magnitude: 8,
    coinType: 394,
    color: '#0b1426',
    mintscan: 'crypto-org',
  }),
  defineCosmosChain({
    id: 'injective',
    name: 'Injective',
    ticker: 'INJ',
    denom: 'inj',
    magnitude: 18,
    coinType: 60,
    color: '#0082fa',
    mintscan: 'injective',
  }),
  defineCosmosChain({
    id: 'dydx',
    name: 'dYdX',
    ticker: 'DYDX',
    denom: 'adydx',
    magnitude: 18,
    color: '#6966ff',
    mintscan: 'dydx',
  }),
  defineCosmosChain({
    id: 'babylon',
    name: 'Babylon',
    ticker: 'BABY',
    denom: 'ubbn',
    color: '#ce6533',
    mintscan: 'babylon',
  }),
  defineCosmosChain({
    id: 'axelar',
    name: 'Axelar',
    ticker: 'AXL',
    denom: 'uaxl',
    color: '#5c5c6e',
    mintscan: 'axelar',
  }),
  defineCosmosChain({
    id: 'mantra',
    name: 'MANTRA',
    ticker: 'MANTRA',
    denom: 'amantra',
    magnitude: 18,
    color: '#fba0c1',
    mintscan: 'mantra',
  }),
  defineCosmosChain({
    id: 'xion',
    name: 'XION',
    ticker: 'XION',
    denom: 'uxion',
    color: '#5d5d5d',
    mintscan: 'xion',
  }),
  defineCosmosChain({
    id: 'coreum',
    name: 'Coreum',
    ticker: 'COREUM',
    denom: 'ucore',
    coinType: 990,
    color: '#25d695',
    mintscan: 'coreum',
  }),
  defineCosmosChain({
    id: 'persistence',
    name: 'Persistence',
    ticker: 'XPRT',
    denom: 'uxprt',
    color: '#e50913',
    mintscan: 'persistence',
  }),
  defineCosmosChain({
    id: 'secret_network',
    name: 'Secret Network',
    ticker: 'SCRT',
    denom: 'uscrt',
    coinType: 529,
    color: '#1b1b1b',
    mintscan: 'secret',
  }),
  defineCosmosChain({
    id: 'stargaze',
    name: 'Stargaze',
    ticker: 'STARS',
    denom: 'ustars',
    color: '#db2777',
    mintscan: 'stargaze',
  }),
  defineCosmosChain({
    id: 'stride',
    name: 'Stride',
    ticker: 'STRD',
    denom: 'ustrd',
    color: '#e50571',
    mintscan: 'stride',
  }),
  defineCosmosChain({
    id: 'desmos',
    name: 'Desmos',
    ticker: 'DSM',
    denom: 'udsm',
    coinType: 852,
    color: '#ed6c53',
    mintscan: 'desmos',
  }),
  defineCosmosChain({
    id: 'nyx',
    name: 'Nym',
    ticker: 'NYX',
    denom: 'unyx',
    color: '#7c3aed',
    mintscan: 'nyx',
  }),
  defineCosmosChain({
    id: 'gonka',
    name: 'Gonka',
    ticker: 'GNK',
    denom: 'ngonka',
    magnitude: 9,
    coinType: 1200,
    color: '#4a4a4a',
  }),
  defineCosmosChain({
    id: 'binance_beacon_chain',
    name: 'BNB Beacon Chain',
    ticker: 'BNB',
    denom: 'jager',
    magnitude: 8,
    coinType: 714,
    color: '#f0b90a',
  }),
]

function mintscanViews(chain: string) {
  return explorer(`www.mintscan.io/${chain}`, 'transactions/$hash', 'accounts/$address')
}
