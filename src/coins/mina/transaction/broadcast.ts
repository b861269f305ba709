import { z } from 'zod'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { searchAnswer } from '../history/list-operations.ts'
import { askRosetta, findOnNode, getRefusal } from '../node/ask-node.ts'
import { hashSigned } from './encode-transaction.ts'

const named = z.object({ transaction_identifier: z.object({ hash: z.string() }) })

export async function broadcast(context: CoinApiContext, signed_transaction: string) {
  try {
    const question = { signed_transaction }
    const answer = await askRosetta(context, '/construction/submit', named, question)
    return answer.transaction_identifier.hash
  } catch (error) {
    const reason = getRefusal(error)
    if (reason === undefined) throw error
    // It also refuses what it has already.
    const hash = hashSigned(signed_transaction)
    if (await hasTransaction(context, hash)) return hash
    throw new Error(reason)
  }
}

export async function hasTransaction(context: CoinApiContext, hash: string): Promise<boolean> {
  const question = { transaction_identifier: { hash } }
  const answer = z.object({ transaction: named })
  const waiting = askRosetta(context, '/mempool/transaction', answer, question)
  if (await findOnNode(waiting, 'Transaction not found')) return true
  const { transactions } = await askRosetta(context, '/search/transactions', searchAnswer, question)
  return transactions.length > 0
}
