import type { CurrencyConfig } from '#core/config/currency-config.ts'
import { getEnv } from '#core/env/env.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'

export type SolanaCluster = 'mainnet-beta' | 'devnet' | 'testnet'

const clusters = new Map<string, SolanaCluster>([
  ['solana', 'mainnet-beta'],
  ['solana_devnet', 'devnet'],
  ['solana_testnet', 'testnet'],
])

export type SolanaCoinConfig = CurrencyConfig & {
  /** By currency id. */
  rpcUrls?: Record<string, string>
  /** Whether balances of the newer token program are read too. */
  token2022Enabled?: boolean
  /** The directory of validators. */
  validatorsUrl?: string
}

/** The first 32 characters of the hash with which each one began. */
const geneses = new Map<string, SolanaCluster>([
  ['5eykt4UsFv8P8NJdTREpY1vzqKqZKvdp', 'mainnet-beta'],
  ['EtWTRABZaYq6iMfeYKouRu166VU2xqa1', 'devnet'],
  ['4uhcVJyU9pJkvQyS88uRDiswHSCCkY3z', 'testnet'],
])

export const findClusterByGenesis = (hash: string) => geneses.get(hash.slice(0, 32))

export function getSolanaCluster(currencyId: string): SolanaCluster {
  const cluster = clusters.get(currencyId)
  if (!cluster) {
    throw new Error(
      `unexpected currency id format ${currencyId}, should be like solana[_(testnet | devnet)]`,
    )
  }
  return cluster
}

export function getSolanaRpcUrl({ rpcUrls }: SolanaCoinConfig, currencyId: string): string {
  const cluster = getSolanaCluster(currencyId)
  const publicNode = `https://api.${cluster}.solana.com`
  return (
    rpcUrls?.[currencyId] || (cluster === 'mainnet-beta' ? getEnv('API_SOLANA_PROXY') : publicNode)
  )
}

/** None yet: the user chooses. */
export function getSolanaDefaultValidator(currencyId: string): string | undefined {
  getSolanaCluster(currencyId)
  return undefined
}

export const readSolanaConfig = (context: CoinApiContext): Promise<SolanaCoinConfig> =>
  context.config()
