import {
  BaseError,
  createPublicClient,
  HttpRequestError,
  http,
  type PublicClient,
  RpcRequestError,
} from 'viem'
import {
  ExplorerRateLimitError,
  isHttpError,
  UnexpectedHttpAnswer,
} from '#core/network/network-errors.ts'
import { checkChain } from '#core/network/right-chain.ts'
import { ServiceNotConfigured } from '#core/network/service-address.ts'
import type { EvmCurrencyConfig } from '../config.ts'
import { RpcRefusalError } from '../errors.ts'
import { describeChain } from './describe-chain.ts'
import { isTooMuch, sendLists } from './question-lists.ts'
import { retryUnlessRateLimited } from './rate-limit.ts'

export type RpcClient = PublicClient

const PAUSE_MS = 500
/** Calls that start together travel together. Many public nodes take no more at once. */
const BATCH_SIZE = 100

/**
 * Lends the job a client of the chain's JSON-RPC node. Where the node's settings ask for it, the job is run
 * again when the network fails, unless `retries` forbids it: nothing that is sent may be sent twice.
 */
export async function withRpcApi<Result>(
  config: EvmCurrencyConfig,
  job: (client: RpcClient) => Promise<Result>,
  { retries = getRetries(config) }: { retries?: number } = {},
): Promise<Result> {
  const repeat = <Answer>(job: (client: RpcClient) => Promise<Answer>, times: number) => {
    // A node that refuses lists of questions gets another client.
    const run = () =>
      job(getRpcClient(config)).catch(error => {
        throw unwrapError(error)
      })
    return times > 0 ? retryUnlessRateLimited(run, times, PAUSE_MS, isHttpError) : run()
  }
  const { chainId, node } = config
  await checkChain({
    address: node.uri ?? '',
    expected: describeChain(chainId),
    askNode: () => repeat(askChain, getRetries(config)),
  })
  return repeat(job, retries)
}

async function askChain(client: RpcClient): Promise<string | undefined> {
  try {
    return describeChain(Number(await ask(client, 'eth_chainId')))
  } catch (error) {
    if (isUnsupportedMethod(unwrapError(error))) return undefined
    throw error
  }
}

/** A request that the library has no function for. The caller reads the answer. */
export function ask(client: RpcClient, method: string, params: unknown[] = []): Promise<unknown> {
  return client.request({ method, params } as never)
}

/** By address. Only the calls of one client travel together. */
const clients = new Map<string, RpcClient>()
/** Addresses of nodes that take one question at a time. */
const withoutLists = new Set<string>()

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
      fetchFn: sendLists(() => {
        withoutLists.add(uri)
        clients.delete(uri)
      }),
      retryCount: 0,
      timeout: 0,
      batch: !withoutLists.has(uri) && { wait: 0, batchSize: BATCH_SIZE },
    }),
  })
}

function getRetries({ node }: EvmCurrencyConfig): number {
  return (node.type === 'external' && node.retries) || 0
}

/** The library hides the errors of the network, and writes the node's address into its own. */
function unwrapError(error: unknown): unknown {
  if (!(error instanceof BaseError)) return error
  const failure = error.walk(isHttpError)
  if (failure) return failure
  const refusal = error.walk(inner => inner instanceof RpcRequestError)
  if (!(refusal instanceof RpcRequestError)) {
    // An answer of another form, or an empty one. A payment may have gone on all the same.
    const isUnreadable = error.walk(inner => inner instanceof HttpRequestError)
    return isUnreadable ? new UnexpectedHttpAnswer('The node answers in another form') : error
  }
  const { details, code, data } = refusal
  const cause = new RpcRefusalError(details, { code, data })
  return isTooMuch({ code, message: details })
    ? new ExplorerRateLimitError(undefined, { status: 429 }, { cause })
    : cause
}

const METHOD_NOT_FOUND = -32601
const METHOD_NOT_SUPPORTED = -32004

/** Nodes say it in many ways, some by refusing the request itself. */
export function isUnsupportedMethod(thrown: unknown): boolean {
  const error = unwrapError(thrown)
  if (!(error instanceof Error)) return false
  const { code, body } = error as { code?: unknown; body?: unknown }
  const [answer] = [body].flat() as { error?: { code?: unknown } }[]
  const isNamed = [code, answer?.error?.code].some(
    one => one === METHOD_NOT_FOUND || one === METHOD_NOT_SUPPORTED,
  )
  if (isNamed) return true
  return /method\b.*\b(not (found|supported|available|allowed|implemented|whitelisted)|does not exist|disabled)|unsupported method/i.test(
    error.message,
  )
}
