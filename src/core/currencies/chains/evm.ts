import type { CryptoCurrency } from '../currency.ts'
import { defineCoin, defineTestNetwork, unit } from './define-coin.ts'

type Chain = Partial<CryptoCurrency> &
  Pick<CryptoCurrency, 'id' | 'name' | 'color'> & { chainId: number; site: string }

/** The device's Ethereum app serves all these chains, with the keys of Ethereum's coin type. */
function defineEvmChain({ chainId, site, ...chain }: Chain): CryptoCurrency {
  const ticker = chain.ticker ?? 'ETH'
  return defineCoin({
    ticker,
    family: 'evm',
    coinType: 60,
    managerAppName: 'Ethereum',
    units: [unit(ticker, 18), unit('Gwei', 9), unit('wei', 0)],
    explorerViews: [explorerOf(site)],
    ethereumLikeInfo: { chainId },
    ...chain,
  })
}

function explorerOf(site: string) {
  return {
    tx: `https://${site}/tx/$hash`,
    address: `https://${site}/address/$address`,
    token: `https://${site}/token/$contractAddress?a=$address`,
  }
}

const zksync = defineEvmChain({
  id: 'zksync',
  name: 'ZKsync',
  chainId: 324,
  color: '#1e69ff',
  site: 'explorer.zksync.io',
})

const arc = defineEvmChain({
  id: 'arc',
  name: 'Arc',
  ticker: 'USDC',
  chainId: 5042,
  color: '#2775ca',
  site: 'explorer.arc.io',
})

export const evmCurrencies: CryptoCurrency[] = [
  defineEvmChain({
    id: 'ethereum',
    name: 'Ethereum',
    chainId: 1,
    color: '#454a75',
    blockAvgTime: 12,
    site: 'etherscan.io',
  }),
  defineEvmChain({
    id: 'polygon',
    name: 'Polygon',
    ticker: 'POL',
    chainId: 137,
    color: '#8247e5',
    site: 'polygonscan.com',
  }),
  defineEvmChain({
    id: 'bsc',
    name: 'BNB Smart Chain',
    ticker: 'BNB',
    chainId: 56,
    color: '#f0b90a',
    site: 'bscscan.com',
  }),
  defineEvmChain({
    id: 'avalanche_c_chain',
    name: 'Avalanche',
    ticker: 'AVAX',
    chainId: 43114,
    color: '#e84142',
    site: 'snowtrace.io',
  }),
  defineEvmChain({
    id: 'arbitrum',
    name: 'Arbitrum',
    chainId: 42161,
    color: '#28a0f0',
    site: 'arbiscan.io',
  }),
  defineEvmChain({
    id: 'optimism',
    name: 'OP Mainnet',
    chainId: 10,
    color: '#ff0420',
    site: 'optimistic.etherscan.io',
  }),
  defineEvmChain({
    id: 'base',
    name: 'Base',
    chainId: 8453,
    color: '#0052ff',
    site: 'basescan.org',
  }),
  defineEvmChain({
    id: 'linea',
    name: 'Linea',
    chainId: 59144,
    color: '#61dfff',
    site: 'lineascan.build',
  }),
  defineEvmChain({
    id: 'scroll',
    name: 'Scroll',
    chainId: 534352,
    color: '#ebc28e',
    site: 'scrollscan.com',
  }),
  zksync,
  defineEvmChain({
    id: 'monad',
    name: 'Monad',
    ticker: 'MON',
    chainId: 143,
    color: '#836ef9',
    site: 'monadscan.com',
  }),
  defineEvmChain({
    id: 'sei_evm',
    name: 'Sei',
    ticker: 'SEI',
    chainId: 1329,
    color: '#9b1c1c',
    site: 'seiscan.io',
  }),
  arc,
  defineEvmChain({
    id: 'celo',
    name: 'Celo',
    ticker: 'CELO',
    family: 'celo',
    coinType: 52752,
    managerAppName: 'Celo',
    chainId: 42220,
    color: '#fcff52',
    site: 'celoscan.io',
  }),
  defineEvmChain({
    id: 'ethereum_classic',
    name: 'Ethereum Classic',
    ticker: 'ETC',
    coinType: 61,
    managerAppName: 'Ethereum Classic',
    chainId: 61,
    color: '#3ca569',
    blockAvgTime: 13,
    site: 'blockscout.com/etc/mainnet',
  }),
  defineEvmChain({
    id: 'cronos',
    name: 'Cronos',
    ticker: 'CRO',
    chainId: 25,
    color: '#002d74',
    site: 'explorer.cronos.org',
  }),
  defineEvmChain({
    id: 'zero_gravity',
    name: '0G',
    ticker: '0G',
    chainId: 16661,
    color: '#9200e1',
    site: 'chainscan.0g.ai',
  }),
  defineEvmChain({
    id: 'somnia',
    name: 'Somnia',
    ticker: 'SOMI',
    chainId: 5031,
    color: '#5b2bdc',
    site: 'explorer.somnia.network',
  }),
  defineEvmChain({
    id: 'telos_evm',
    name: 'Telos',
    ticker: 'TLOS',
    chainId: 40,
    color: '#571aff',
    site: 'www.teloscan.io',
  }),
  defineEvmChain({
    id: 'klaytn',
    name: 'Kaia',
    ticker: 'KAIA',
    chainId: 8217,
    color: '#7ea001',
    site: 'kaiascan.io',
  }),
  defineEvmChain({
    id: 'core',
    name: 'Core',
    ticker: 'CORE',
    chainId: 1116,
    color: '#ff9211',
    site: 'scan.coredao.org',
  }),

  defineTestNetwork(zksync, {
    id: 'zksync_sepolia',
    name: 'ZKsync Sepolia',
    ethereumLikeInfo: { chainId: 300 },
    explorerViews: [explorerOf('sepolia.explorer.zksync.io')],
  }),
  defineTestNetwork(arc, {
    id: 'arc_testnet',
    name: 'Arc Testnet',
    ethereumLikeInfo: { chainId: 5042002 },
    explorerViews: [explorerOf('explorer.testnet.arc.io')],
  }),
]
