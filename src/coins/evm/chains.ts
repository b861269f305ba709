import { activeWithStaking, type CurrencyStatus } from '#core/config/currency-config.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { STAKING_CHAINS } from './chain-ids.ts'
import type { EvmCurrencyConfig } from './config.ts'

/** What `core/currencies/chains/evm.ts` does not say: how a chain is reached. */
type ChainRow = Omit<EvmCurrencyConfig, 'status' | 'name' | 'unit' | 'chainId'>

type PublicExplorer = Exclude<EvmCurrencyConfig['explorer']['type'], 'taliso'>

/** Where most chains have it. */
const MULTICALL = '0xcA11bde05977b3631167028862bE2a173976CA11'
const ZKSYNC_MULTICALL = '0xF9cda624FBC7e059355ce98a31693d299FACd963'

/** The dollar coin that Arc pays its fees in also answers as a token. */
const ARC_COIN = '0x3600000000000000000000000000000000000000'
const ZKSYNC_COIN = '0x000000000000000000000000000000000000800A'

const rows: Record<string, ChainRow> = {
  ethereum: throughMaker('eth'),
  polygon: {
    ...throughMaker('matic'),
    nativeContracts: ['0x0000000000000000000000000000000000001010'],
  },
  bsc: throughMaker('bnb'),
  avalanche_c_chain: throughMaker('avax'),
  ethereum_classic: throughMaker('etc'),

  arbitrum: throughPublic('etherscan'),
  optimism: throughPublic('etherscan'),
  base: throughPublic('etherscan'),
  linea: throughPublic('etherscan'),
  scroll: throughPublic('etherscan'),
  zksync: {
    ...throughPublic('etherscan', ZKSYNC_MULTICALL),
    nativeContracts: [ZKSYNC_COIN],
  },
  monad: throughPublic('etherscan'),
  sei_evm: throughPublic('etherscan'),
  arc: { ...throughPublic('blockscout'), nativeContracts: [ARC_COIN] },
  cronos: throughPublic('cronos'),
  zero_gravity: { ...throughPublic('etherscan'), multicall: undefined },
  somnia: throughPublic('blockscout', '0x5e44F178E8cF9B2F5409B6f18ce936aB817C5a11'),
  telos_evm: { ...throughPublic('teloscan'), forceLegacyTransactions: true },
  klaytn: throughPublic('klaytnfinder'),
  core: throughPublic('corescan'),

  zksync_sepolia: {
    ...throughPublic('etherscan', ZKSYNC_MULTICALL),
    nativeContracts: [ZKSYNC_COIN],
  },
  arc_testnet: { ...throughPublic('blockscout'), nativeContracts: [ARC_COIN] },
}

export const currencyIds = Object.keys(rows)

export const configDefaults: Record<string, EvmCurrencyConfig> = Object.fromEntries(
  Object.entries(rows).map(([id, row]) => [`config_currency_${id}`, describeChain(id, row)]),
)

function describeChain(id: string, row: ChainRow): EvmCurrencyConfig {
  const { name, units, ethereumLikeInfo } = getCryptoCurrencyById(id)
  const chainId = ethereumLikeInfo?.chainId ?? 0
  const status: CurrencyStatus = STAKING_CHAINS.has(chainId)
    ? activeWithStaking
    : { type: 'active' }
  return { status, name, unit: units[0], chainId, ...row }
}

/** The wallet maker's explorer gives history, balances and prices. */
function throughMaker(explorerId: string): ChainRow {
  const service = { type: 'taliso' as const, explorerId }
  return { node: service, explorer: service, gasTracker: service }
}

/** Any node and a public explorer. Their addresses are settings. */
function throughPublic(type: PublicExplorer, multicall = MULTICALL): ChainRow {
  return { node: { type: 'external', uri: '' }, explorer: { type, uri: '' }, multicall }
}
