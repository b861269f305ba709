import type { BroadcastRequest } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import { type CardanoAccount, getResources } from '../account.ts'
import { readFirstInput } from '../bytes/signed-transaction.ts'
import { getCardanoConfig } from '../config.ts'
import { getTransactions, submitTransaction } from '../node/indexer.ts'

type Request = BroadcastRequest<CardanoAccount>

export async function broadcast({
  account,
  signedOperation: { operation, signature },
}: Request): Promise<Operation> {
  const config = getCardanoConfig(account.currency)
  await submitTransaction({ transaction: signature, config })
  return operation
}

/** No request takes a hash: the keys that have paid list it as soon as a block holds it. */
export async function findSent({
  account,
  signedOperation: { operation, signature },
}: Request): Promise<Operation | undefined> {
  const spent = readFirstInput(signature)
  const utxo = getResources(account).utxos.find(
    ({ hash, index }) => hash === spent?.hash && index === spent.index,
  )
  // The account has heard of the end of this output already.
  if (!utxo)
    return account.operations.some(({ hash }) => hash === operation.hash) ? operation : undefined
  const { transactions } = await getTransactions(getCardanoConfig(account.currency), [
    utxo.paymentCredential.key,
  ])
  return transactions.some(({ hash }) => hash === operation.hash) ? operation : undefined
}

/** Nobody tells the time of a block. The service's own is as good: height and list come with it. */
export const getLatestBlockTime = async ({ currency }: CardanoAccount): Promise<number> =>
  (await getTransactions(getCardanoConfig(currency), [])).time
