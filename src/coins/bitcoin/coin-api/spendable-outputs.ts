import { BigNumber } from '#core/amounts/big-number.ts'
import { listPending } from '../engine/address-history.ts'
import { listInputKeys } from '../engine/wallet-transactions.ts'
import type { Explorer } from '../node/explorer.ts'
import { readExplorerUtxo } from '../node/explorer-utxo.ts'
import { toInputKey } from '../operation-extra.ts'
import type { BitcoinOutput } from '../transaction-ends.ts'

export async function listUtxos(explorer: Explorer, address: string): Promise<BitcoinOutput[]> {
  const utxos: BitcoinOutput[] = []
  for await (const page of explorer.getUtxos(address))
    utxos.push(...page.map(entry => readExplorerUtxo(entry, address)))
  return utxos
}

/** Also the change of payments that still wait. What others send has to be in a block first. */
export async function listSpendableUtxos(
  explorer: Explorer,
  address: string,
): Promise<BitcoinOutput[]> {
  const [utxos, pending] = await Promise.all([
    listUtxos(explorer, address),
    listPending(address, explorer),
  ])
  const isOwn = (end: { address?: string }) => end.address === address
  const spendings = pending.filter(({ inputs }) => inputs.some(isOwn))
  const change = spendings.flatMap(({ id: hash, outputs }) =>
    outputs.filter(isOwn).map(({ output_index: outputIndex, value }) => ({
      hash,
      outputIndex,
      address,
      value: new BigNumber(value),
      rbf: false,
      isChange: true,
    })),
  )
  const unspent = new Map([...utxos, ...change].map(utxo => [toInputKey(utxo), utxo]))
  for (const key of spendings.flatMap(listInputKeys)) unspent.delete(key)
  return [...unspent.values()]
}
