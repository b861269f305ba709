import { isKnownTo, UnexpectedHttpAnswer } from '#core/network/network-errors.ts'
import type { SubmissionForm } from '../device-transaction.ts'
import { fetchTransaction, submitTransaction } from '../node/indexer.ts'
import { getTransactionId } from './transaction-id.ts'

/** Gives the transaction's id. */
export async function submitSignedTransaction(signed: string): Promise<string> {
  const { txId } = await submitTransaction(JSON.parse(signed))
  if (!txId) throw new UnexpectedHttpAnswer('kaspa: broadcast returned no transaction id')
  return txId
}

export const hashSignedTransaction = (signed: string): string =>
  getTransactionId(JSON.parse(signed) as SubmissionForm)

/** Its id when the chain has it. */
export async function findSubmittedTransaction(signed: string): Promise<string | undefined> {
  const id = hashSignedTransaction(signed)
  return (await isKnownTo(fetchTransaction(id), id)) ? id : undefined
}
