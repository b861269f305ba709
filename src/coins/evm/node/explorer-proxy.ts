import { toError } from '#core/errors/typed-error.ts'
import { network } from '#core/network/network.ts'
import type { Logger } from '../config.ts'
import type { NodeBlock, NodeTransaction } from './node-api.ts'
import { retryUnlessRateLimited } from './rate-limit.ts'
import { readBlock, readTransaction } from './rpc-blocks.ts'

/** The part of a public explorer that passes questions on to a node. It never fails: it has null. */
export type ExplorerProxy = { uri: string; retries?: number; logger: Logger }

type Question = { action: string } & Record<string, string>

const TIMEOUT_MS = 10_000
const PAUSE_MS = 5000

export async function getExplorerProxyBlock(
  proxy: ExplorerProxy,
  height: number,
): Promise<NodeBlock | null> {
  const tag = `0x${height.toString(16)}`
  const answer = await askProxy(proxy, { action: 'eth_getBlockByNumber', tag, boolean: 'false' })
  return readOrNull(proxy, { height }, 'block', () => {
    const { transactionHashes = [], ...block } = readBlock(answer, height, proxy.logger)
    if (!transactionHashes.every(hash => /^0x/i.test(hash))) throw new Error('An entry is no hash')
    return transactionHashes.length > 0 ? { ...block, transactionHashes } : block
  })
}

export async function getExplorerProxyTransaction(
  proxy: ExplorerProxy,
  hash: string,
): Promise<NodeTransaction | null> {
  const [transaction, receipt] = await Promise.all([
    askProxy(proxy, { action: 'eth_getTransactionByHash', txhash: hash }),
    askProxy(proxy, { action: 'eth_getTransactionReceipt', txhash: hash }),
  ])
  return readOrNull(proxy, { hash }, 'transaction', () => {
    // What is missing would pass for the account's first transaction.
    if (!hasNumber(transaction)) throw new Error('The transaction has no nonce')
    // Chains of old have none, and explorers leave it out.
    const outcome = isObject(receipt) ? { status: null, ...receipt } : receipt
    const found = readTransaction(transaction, outcome, proxy.logger)
    if (found.hash.toLowerCase() === hash.toLowerCase()) return found
    throw new Error(`The explorer gave ${found.hash}`)
  })
}

const isObject = (value: unknown): value is object => typeof value === 'object' && value !== null

const hasNumber = (transaction: unknown): boolean =>
  isObject(transaction) && 'nonce' in transaction && transaction.nonce !== null

async function askProxy(
  { uri, retries = 0, logger }: ExplorerProxy,
  question: Question,
): Promise<unknown> {
  const request = { url: uri, params: { module: 'proxy', ...question }, timeout: TIMEOUT_MS }
  try {
    const { data } = await retryUnlessRateLimited(() => network(request), retries, PAUSE_MS)
    return data?.result ?? null
  } catch (thrown) {
    const { action } = question
    const error = toError(thrown).message
    logger('warn', 'EVM: explorer proxy request failed', { action, explorerUri: uri, error })
    return null
  }
}

function readOrNull<Result>(
  { logger }: ExplorerProxy,
  asked: object,
  what: string,
  read: () => Result,
): Result | null {
  try {
    return read()
  } catch (thrown) {
    const error = toError(thrown).message
    logger('warn', `EVM: explorer proxy returned malformed ${what} payload`, { ...asked, error })
    return null
  }
}
