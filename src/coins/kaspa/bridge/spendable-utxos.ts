import type { KaspaAccount } from '../account.ts'
import { readAccountKey } from '../address-deriver.ts'
import { getKaspaUtxos } from './account-addresses.ts'

/** What the family adds to a payment that no block has accepted yet. */
export type PendingExtra = {
  /** The outputs that it spends, as `toOutputKey` writes them. */
  inputs?: string[]
}

export const toOutputKey = (transactionId: string, index: number) => `${transactionId}-${index}`

/** Without what a payment of this wallet has just spent: the indexer lists that until the next block. */
export async function getSpendableUtxos(account: KaspaAccount) {
  if (!account.xpub) throw new Error('xpub is not set in the account.')
  const { utxos, accountAddresses } = await getKaspaUtxos(readAccountKey(account.xpub))
  const taken = new Set(
    account.pendingOperations.flatMap(
      ({ extra }) => (extra as PendingExtra | undefined)?.inputs ?? [],
    ),
  )
  const isFree = ({ outpoint: { transactionId, index } }: (typeof utxos)[number]) =>
    !taken.has(toOutputKey(transactionId, index))
  return { utxos: utxos.filter(isFree), accountAddresses }
}
