import type { CoinApiContext } from '#core/model/coin-api.ts'
import {
  findTransition,
  getTransaction,
  listTransactions,
  listWaitingTransactions,
} from '../node/ask-node.ts'
import { prove } from '../node/prover.ts'
import { nameTransition, readSigned } from './signed-transaction.ts'

export function broadcast({ currencyId }: CoinApiContext, signed: string): Promise<string> {
  const { authorization, feeAuthorization } = readSigned(signed)
  return prove(currencyId, {
    authorization,
    fee_authorization: feeAuthorization,
    broadcast: true,
  })
}

export const hashSigned = (signed: string): string =>
  nameTransition(readSigned(signed).authorization)

type Execution = { transitions: { id: string }[] } | null | undefined

/** The transaction that the prover has made of it, whose id nobody knows before. */
export async function findBroadcast(
  { currencyId }: CoinApiContext,
  signed: string,
): Promise<string | undefined> {
  const { authorization } = readSigned(signed)
  const name = nameTransition(authorization)
  const holdsIt = (execution: Execution) => execution?.transitions.some(({ id }) => id === name)

  const waiting = await listWaitingTransactions(currencyId)
  const found = waiting.find(({ execution }) => holdsIt(execution))
  if (found) return found.id

  // The call that holds those of several records has none of its own.
  const [output] = authorization.transitions.flatMap(({ outputs }) => outputs)
  if (!(await findTransition(currencyId, output?.id ?? ''))) return undefined
  const sender = authorization.requests[0]?.signer ?? ''
  // It is in a block, and so among the latest ones of its sender.
  const { transactions } = await listTransactions(currencyId, sender, 0)
  for (const { transaction_id } of transactions) {
    const { execution } = await getTransaction(currencyId, transaction_id)
    if (holdsIt(execution)) return transaction_id
  }
  throw new Error('aleo: the transaction is in a block and not listed yet')
}
