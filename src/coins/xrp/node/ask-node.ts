import { retry } from '#core/async/retry.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { network } from '#core/network/network.ts'
import { ExplorerRateLimitError, isBusy } from '#core/network/network-errors.ts'
import { serviceUrl } from '#core/network/service-address.ts'

/** Where a node of the ledger answers JSON-RPC. */
type XrpConfig = { node: string }

type Refusal = { status: 'error'; error: string; error_message?: string }
type Answer<Result> = { result?: (Result & { status: 'success' }) | Refusal }

const TIMEOUT = 30_000

export async function askNode<Result>(
  context: CoinApiContext,
  method: string,
  params?: object,
): Promise<Result> {
  const result = await send<Result>(context, method, params)
  if (result.status === 'success') return result
  throw new Error(`${method} failed: ${result.error_message ?? result.error}`, { cause: result })
}

/** Undefined for an account that the ledger does not have. */
export async function askAboutAccount<Result>(
  context: CoinApiContext,
  method: 'account_info' | 'account_tx',
  params: { account: string; [name: string]: unknown },
): Promise<Result | undefined> {
  const result = await send<Result>(context, method, params)
  if (result.status === 'success') return result
  if (['actNotFound', 'actMalformed'].includes(result.error)) return undefined
  throw new Error(`couldn't fetch ${method.replace('_', ' ')} ${params.account}`, { cause: result })
}

/** A node that has not read all ledgers may not know an old one. */
export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  const result = await send(context, 'tx', { transaction: hash })
  if (result.status === 'success') return true
  if (result.error === 'txnNotFound') return false
  throw new Error(`couldn't fetch transaction ${hash}`, { cause: result })
}

/** What a node says, with status 200, while it answers others. */
const busy = ['slowDown', 'tooBusy']

const send = <Result>(context: CoinApiContext, method: string, params: object = {}) =>
  retry(() => sendOnce<Result>(context, method, params), {
    interval: 1000,
    intervalMultiplicator: 2,
    // For all other refusals, the network has waited already.
    retryCondition: error => isBusy(error) && error.status === 200,
  })

async function sendOnce<Result>({ config }: CoinApiContext, method: string, params: object) {
  const isQuestion = method !== 'submit'
  const { node }: XrpConfig = await config()
  const { data } = await network<Answer<Result>>({
    method: 'POST',
    url: serviceUrl(node, ''),
    data: { method, params: [params] },
    timeout: TIMEOUT,
    isQuestion,
  })
  const result = data.result ?? { status: 'error', error: 'the answer has no result' }
  if (isQuestion && result.status === 'error' && busy.includes(result.error)) {
    throw new ExplorerRateLimitError(result.error_message, { status: 200 })
  }
  return result
}
