import { retry } from '#core/async/retry.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import type { SubmissionForm } from '../device-transaction.ts'
import { fetchTransaction, submitTransaction } from '../node/indexer.ts'
import { getTransactionId } from './transaction-id.ts'

/** Gives the transaction's id. */
export async function submitSignedTransaction(signed: string): Promise<string> {
  const { txId } = await submitTransaction(JSON.parse(signed))
  if (!txId) throw new Error('kaspa: broadcast returned no transaction id')
  return txId
}

/** Blocks come every second, but the indexer may be a little behind. */
const PATIENCE = { maxRetry: 2, interval: 1000 }

/** Its id when the chain has it. */
export async function findSubmittedTransaction(signed: string): Promise<string> {
  const id = getTransactionId(JSON.parse(signed) as SubmissionForm)
  const isUnknown = (error: unknown) => isHttpError(error) && error.status === 404
  await retry(() => fetchTransaction(id), { ...PATIENCE, retryCondition: isUnknown })
  return id
}
