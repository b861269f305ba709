import { getAccountKey, type KaspaAccount } from '../account.ts'
import { getKaspaUtxos } from './account-addresses.ts'

/** What the family adds to a payment that no block has accepted yet. */
export type PendingExtra = {
  /** The outputs that it spends, as `toOutputKey` writes them. */
  inputs?: string[]
}

export const toOutputKey = (transactionId: string, index: number) => `${transactionId}-${index}`

/** Without what a payment of this wallet has just spent: the indexer lists that until the next block. */
export async function getSpendableUtxos(account: KaspaAccount) {
  const { utxos, accountAddresses } = await getKaspaUtxos(getAccountKey(account))
  const taken = new Set(
    account.pendingOperations.flatMap(
      ({ extra }) => (extra as PendingExtra | undefined)?.inputs ?? [],
    ),
  )
  const isFree = ({ outpoint: { transactionId, index } }: (typeof utxos)[number]) =>
    !taken.has(toOutputKey(transactionId, index))
  return { utxos: utxos.filter(isFree), accountAddresses }
}
