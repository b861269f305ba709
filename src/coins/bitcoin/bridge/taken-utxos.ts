import type { BitcoinAccount } from '../account.ts'
import type { BitcoinOperationExtra } from '../operation-extra.ts'
import type { ExcludedUtxo } from '../transaction.ts'
import type { BitcoinOutput } from '../transaction-ends.ts'

/**
 * What the account has spent since its last sync, and what it lost with payments that others have
 * replaced. Another payment from these would take the place of the first, or never get into a block.
 */
export function listTakenUtxos(account: BitcoinAccount): ExcludedUtxo[] {
  const { bitcoinResources, pendingOperations } = account
  const spent = pendingOperations.flatMap(
    ({ extra }) => (extra as BitcoinOperationExtra | undefined)?.inputRefs ?? [],
  )
  const replaced = pendingOperations.map(({ transactionRaw }) => transactionRaw?.replaceTxId)
  const isLost = ({ hash, blockHeight }: BitcoinOutput) => !blockHeight && replaced.includes(hash)
  return [...spent, ...(bitcoinResources?.utxos.filter(isLost) ?? [])]
}
