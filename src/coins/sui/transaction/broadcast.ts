import { TransactionDataBuilder } from '@mysten/sui/transactions'
import { base64 } from '@scure/base'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { askSuiNode } from '../node/sui-node.ts'
import { readSignedForm } from './combine.ts'

/** The chain runs it once: sent again, it tells how it went. */
export async function suiBroadcast(context: CoinApiContext, signed: string): Promise<string> {
  const { transactionBlock, signature } = readSignedForm(signed)
  const result = await askSuiNode(context, ({ client }) =>
    client.core.executeTransaction({
      transaction: base64.decode(transactionBlock),
      signatures: [signature],
    }),
  )
  return readDigest(result)
}

export const getDigest = (signed: string): string =>
  TransactionDataBuilder.getDigestFromBytes(base64.decode(readSignedForm(signed).transactionBlock))

export async function hasTransaction(context: CoinApiContext, digest: string): Promise<boolean> {
  try {
    await askSuiNode(context, ({ client }) => client.core.getTransaction({ digest }))
    return true
  } catch (error) {
    if ((error as { reason?: string }).reason === 'notFound') return false
    throw error
  }
}

type Executed = { digest: string; status: { success: boolean; error: { message: string } | null } }
type Result = { Transaction?: Executed; FailedTransaction?: Executed }

/** A transaction that failed has cost its gas, and moved nothing. */
function readDigest({ Transaction, FailedTransaction }: Result): string {
  if (FailedTransaction) {
    const reason = FailedTransaction.status.error?.message || 'transaction execution failed'
    throw new Error(`sui: broadcast execution failed: ${reason}`)
  }
  if (!Transaction?.digest) throw new Error('sui: broadcast returned no transaction digest')
  return Transaction.digest
}
