import { z } from 'zod'
import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import { network } from '#core/network/network.ts'
import { JsonRpcError } from '../server/rpc-errors.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

/** What a page may ask of a node. None of it changes the chain. */
export const nodeMethods = [
  'eth_blockNumber',
  'eth_call',
  'eth_estimateGas',
  'eth_feeHistory',
  'eth_gasPrice',
  'eth_getBalance',
  'eth_getBlockByHash',
  'eth_getBlockByNumber',
  'eth_getCode',
  'eth_getLogs',
  'eth_getProof',
  'eth_getStorageAt',
  'eth_getTransactionByHash',
  'eth_getTransactionCount',
  'eth_getTransactionReceipt',
  'eth_maxPriorityFeePerGas',
]

const answerSchema = z.object({
  result: z.unknown().optional(),
  error: z
    .object({ code: z.number(), message: z.string(), data: z.unknown().optional() })
    .optional(),
})

type DappNetwork = NonNullable<KovaAppManifest['dapp']>['networks'][number]

export async function askNode(
  chain: DappNetwork | undefined,
  method: string,
  params: unknown[],
): Promise<unknown> {
  const url = chain && (chain.nodeURL ?? findNode(chain.currency))
  if (!url) throw new JsonRpcError('this chain has no node', { code: 4901 })
  const request = { jsonrpc: '2.0', id: 1, method, params }
  const { data } = await network({ method: 'POST', isQuestion: true, url, data: request })
  const { result, error } = answerSchema.parse(data)
  if (error) throw new JsonRpcError(error.message, error)
  return result
}

/** The wallet's own. */
function findNode(currencyId: string): string | undefined {
  const config = getCurrencyConfigForIdSafe(currencyId) as { node?: { uri?: string } } | undefined
  return config?.node?.uri
}
