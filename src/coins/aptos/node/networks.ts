import { getEnv } from '#core/env/env.ts'
import { ServiceNotConfigured } from '#core/network/service-address.ts'

type Network = {
  node: 'APTOS_API_ENDPOINT' | 'APTOS_TESTNET_API_ENDPOINT'
  indexer: 'APTOS_INDEXER_ENDPOINT' | 'APTOS_TESTNET_INDEXER_ENDPOINT'
  /** In each transaction, so that no other chain takes it. */
  chainId: number
}

const networks = new Map<string, Network>([
  ['aptos', { node: 'APTOS_API_ENDPOINT', indexer: 'APTOS_INDEXER_ENDPOINT', chainId: 1 }],
  [
    'aptos_testnet',
    { node: 'APTOS_TESTNET_API_ENDPOINT', indexer: 'APTOS_TESTNET_INDEXER_ENDPOINT', chainId: 2 },
  ],
])

function getNetwork(currencyId: string): Network {
  const network = networks.get(currencyId)
  if (!network) throw new Error(`unsupported currency ${currencyId}`)
  return network
}

export const getChainId = (currencyId: string): number => getNetwork(currencyId).chainId

export function getServiceUrl(currencyId: string, service: 'node' | 'indexer'): string {
  const name = getNetwork(currencyId)[service]
  const url = getEnv(name)
  if (!url) throw new ServiceNotConfigured(`${name} is not set`)
  return url
}
