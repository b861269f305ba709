import { BaseError, createPublicClient, http, type PublicClient, RpcRequestError } from 'viem'
import { isHttpError } from '#core/network/network-errors.ts'
import { networkFetch } from '#core/network/network-fetch.ts'
import { ServiceNotConfigured } from '#core/network/service-address.ts'
import type { EvmCurrencyConfig } from '../config.ts'
import { ExplorerRateLimitError, RpcRefusalError } from '../errors.ts'
import { retryUnlessRateLimited } from './rate-limit.ts'

export type RpcClient = PublicClient

const DEFAULT_RETRIES = 2
const PAUSE_MS = 500
/** Calls that start together travel together. Many public nodes take no more at once. */
const BATCH_SIZE = 100

/**
 * Lends the job a client of the chain's JSON-RPC node. It is run again when the network fails, unless
 * `retries` forbids it: nothing that is sent may be sent twice.
 */
export function withRpcApi<Result>(
  config: EvmCurrencyConfig,
  job: (client: RpcClient) => Promise<Result>,
  { retries = getRetries(config) }: { retries?: number } = {},
): Promise<Result> {
  const client = getRpcClient(config)
  const run = async () => {
    try {
      return await job(client)
    } catch (error) {
      throw unwrapError(error)
    }
  }
  return retries > 0 ? retryUnlessRateLimited(run, retries, PAUSE_MS, isHttpError) : run()
}

/** A request that the library has no function for. The caller reads the answer. */
export function ask(client: RpcClient, method: string, params: unknown[] = []): Promise<unknown> {
  return client.request({ method, params } as never)
}

/** By address. Only the calls of one client travel together. */
const clients = new Map<string, RpcClient>()

function getRpcClient({ name, node: { uri } }: EvmCurrencyConfig): RpcClient {
  if (!uri) throw new ServiceNotConfigured(`no node is configured for ${name}`)
  const client = clients.get(uri) ?? createRpcClient(uri)
  clients.set(uri, client)
  return client
}

function createRpcClient(uri: string): RpcClient {
  return createPublicClient({
    // Otherwise a contract could send the wallet to an address of its choice.
    ccipRead: false,
    transport: http(uri, {
      fetchFn: networkFetch,
      retryCount: 0,
      timeout: 0,
      batch: { wait: 0, batchSize: BATCH_SIZE },
    }),
  })
}

function getRetries({ node }: EvmCurrencyConfig): number {
  return (node.type === 'external' ? node.retries : undefined) ?? DEFAULT_RETRIES
}

/** Some nodes say in the answer that they are too busy. */
const LIMIT_CODES = [-32005, 429]

/** The library hides the errors of the network, and writes the node's address into its own. */
function unwrapError(error: unknown): unknown {
  if (!(error instanceof BaseError)) return error
  const failure = error.walk(isHttpError)
  if (failure) return failure
  const refusal = error.walk(inner => inner instanceof RpcRequestError)
  if (!(refusal instanceof RpcRequestError)) return error
  const { details, code, data } = refusal
  const cause = new RpcRefusalError(details, { code, data })
  return LIMIT_CODES.includes(code) ? new ExplorerRateLimitError(undefined, {}, { cause }) : cause
}

const METHOD_NOT_FOUND = -32601
const METHOD_NOT_SUPPORTED = -32004

/** Nodes say it in many ways, some by refusing the request itself. */
export function isUnsupportedMethod(error: unknown): boolean {
  if (!(error instanceof Error)) return false
  const { code } = error as { code?: unknown }
  if (code === METHOD_NOT_FOUND || code === METHOD_NOT_SUPPORTED) return true
  return /method\b.*\b(not (found|supported|available|allowed|implemented|whitelisted)|does not exist|disabled)|unsupported method/i.test(
    error.message,
  )
}
