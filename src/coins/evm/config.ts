import type { CurrencyConfig } from '#core/config/currency-config.ts'
import { getEnv } from '#core/env/env.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { applyEvmConfigEnvOverrides } from './config-overrides.ts'

/** A JSON-RPC node of anybody's. */
export type ExternalNodeConfig = { type: 'external'; uri: string; retries?: number }

/** The maker's explorer, which also answers for the node; it estimates no gas and reads no traces. */
export type TalisoNodeConfig = {
  type: 'taliso'
  explorerId: string
  /** A JSON-RPC node for what the explorer cannot answer. */
  uri?: string
}

export const ETHERSCAN_LIKE_EXPLORER_TYPES = [
  'etherscan',
  'blockscout',
  'teloscan',
  'klaytnfinder',
  'corescan',
  'cronos',
] as const

export type EtherscanLikeExplorerConfig = {
  type: (typeof ETHERSCAN_LIKE_EXPLORER_TYPES)[number]
  uri: string
  retries?: number
  maxBoundaryExhaustionPages?: number
}
export type TalisoExplorerConfig = {
  type: 'taliso'
  explorerId: string
  batchSize?: number
  retries?: number
}

export type InternalTxsSource = 'trace_block' | 'debug_traceBlockByNumber' | 'explorer' | 'empty'

export const NODE_SOURCE_KINDS = ['node', 'explorer-proxy'] as const
/** The proxy is the part of a public explorer that answers as a node does. */
export type NodeSourceKind = (typeof NODE_SOURCE_KINDS)[number]

/** How one chain is reached, and the rules in which it differs from the others. */
export type EvmCurrencyConfig = CurrencyConfig & {
  chainId: number
  node: ExternalNodeConfig | TalisoNodeConfig
  explorer: TalisoExplorerConfig | EtherscanLikeExplorerConfig
  gasTracker?: { type: 'taliso'; explorerId: string }
  talisoExplorerUri?: string
  talisoClientVersion?: string
  eip1559BaseFeeMultiplier?: number
  forceLegacyTransactions?: boolean
  /** The contract that reads many others in one call, where the chain has one. */
  multicall?: string
  /** Where blocks and transactions are looked for, in this order. */
  nodeSources?: NodeSourceKind[]
  /** Contracts that stand for the chain's own coin, in any case. */
  nativeContracts?: string[]
  supportedTokens?: ('erc721' | 'erc1155')[]
  getBlockInternalTxsSources?: InternalTxsSource[]
  /** Where a chain that is also a Cosmos chain answers as one. Without it, its stakes stay unknown. */
  cosmosApiUri?: string
  /** Documents that name the chain's validators, by their key. */
  validatorNamesUri?: string
  /** An address. Lists of validators begin with it, and it is chosen by itself. */
  preferredValidator?: string
  /** Wei. */
  minGasPrice?: number
  feeHistoryBlockCount?: number
  feeHistoryRewardPercentile?: number
}

export type Logger = CoinApiContext['logger']

/** What chain code is given to work with. */
export type EvmContext = Pick<CoinApiContext, 'config' | 'logger'>

/** To be read anew for each task: the environment can change while the wallet runs. */
export async function readEvmConfig({
  config,
}: Pick<EvmContext, 'config'>): Promise<EvmCurrencyConfig> {
  return applyEvmConfigEnvOverrides(await config()) as EvmCurrencyConfig
}

export function isExternalNode(node: EvmCurrencyConfig['node']): node is ExternalNodeConfig {
  return node.type === 'external'
}

/** Its address is a setting, too. */
export function hasGasTracker({ gasTracker, talisoExplorerUri }: EvmCurrencyConfig): boolean {
  return gasTracker?.type === 'taliso' && Boolean(talisoExplorerUri || getEnv('EXPLORER'))
}

export function isTalisoExplorer(
  explorer: EvmCurrencyConfig['explorer'],
): explorer is TalisoExplorerConfig {
  return explorer.type === 'taliso'
}

export function isEtherscanLikeExplorer(
  explorer: EvmCurrencyConfig['explorer'],
): explorer is EtherscanLikeExplorerConfig {
  return (ETHERSCAN_LIKE_EXPLORER_TYPES as readonly string[]).includes(explorer.type)
}
