import type { Explorer } from '../node/explorer.ts'
import { readExplorerUtxo } from '../node/explorer-utxo.ts'
import { toInputKey } from '../operation-extra.ts'
import { type AddressHistory, updateHistory } from './address-history.ts'
import { listInputKeys } from './wallet-transactions.ts'

/**
 * An explorer may leave out a transaction once, and later calls ask only for what came after. So what
 * the address can spend is compared with the explorer's own list; where they differ, it is read anew.
 */
export async function verifyHistory(
  history: AddressHistory,
  explorer: Explorer,
): Promise<AddressHistory> {
  // Without blocks, its next update reads everything.
  if (history.confirmed.length === 0) return history
  const told = new Set<string>()
  for await (const page of explorer.getUtxos(history.address))
    for (const entry of page) told.add(toInputKey(readExplorerUtxo(entry, history.address)))

  const unspent = listUnspentKeys(history)
  // Whether an output is unspent that only a waiting transaction makes or spends is open.
  const open = new Set(history.pending.flatMap(listInputKeys))
  const waiting = history.pending.map(({ id }) => id)
  const isComplete =
    [...told].every(key => unspent.has(key) || waiting.some(id => key.startsWith(id))) &&
    [...unspent].every(key => told.has(key) || open.has(key))
  if (isComplete) return history
  return updateHistory({ ...history, confirmed: [], pending: [] }, explorer, () => {})
}

/** Of the transactions in blocks. */
function listUnspentKeys({ address, confirmed }: AddressHistory): Set<string> {
  const keys = confirmed.flatMap(({ id: hash, outputs }) =>
    outputs
      .filter(output => output.address === address)
      .map(({ output_index: outputIndex }) => toInputKey({ hash, outputIndex })),
  )
  const unspent = new Set(keys)
  for (const key of confirmed.flatMap(listInputKeys)) unspent.delete(key)
  return unspent
}
