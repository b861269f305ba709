import { BigNumber } from '#core/amounts/big-number.ts'
import type { ExplorerTransaction } from '../explorer/explorer-protocol.ts'
import { toInputKey } from '../model/operation-extra.ts'
import type { BitcoinOutput } from '../model/transaction-ends.ts'
import { type Branches, CHANGE_BRANCH } from './xpub-engine.ts'

/** Above it, an input forbids that its transaction is replaced (BIP 125). */
const LAST_REPLACEABLE_SEQUENCE = 0xfffffffd

/** Each transaction once, also when it concerns several addresses. */
export function listTransactions(branches: Branches): ExplorerTransaction[] {
  const byId = new Map<string, ExplorerTransaction>()
  for (const { confirmed, pending } of branches.flat()) {
    for (const transaction of confirmed) byId.set(transaction.id, transaction)
    // Another address may have been asked after the transaction got into its block.
    for (const transaction of pending)
      if (!byId.has(transaction.id)) byId.set(transaction.id, transaction)
  }
  return [...byId.values()]
}

export function listPendingTransactions(branches: Branches): ExplorerTransaction[] {
  return listTransactions(branches).filter(({ block }) => !block)
}

/** What the account can spend. */
export function listUnspentOutputs(branches: Branches): BitcoinOutput[] {
  const transactions = listTransactions(branches)
  const branchOf = createBranchLookup(branches)
  const spent = new Set(transactions.flatMap(listInputKeys))
  return transactions.flatMap(({ id: hash, block, inputs, outputs }) =>
    outputs.flatMap(({ address, output_index: outputIndex, value }) => {
      const branch = address && branchOf.get(address)
      if (branch === undefined || spent.has(toInputKey({ hash, outputIndex }))) return []
      const rbf =
        !block && inputs.some(({ sequence = 0xffffffff }) => sequence <= LAST_REPLACEABLE_SEQUENCE)
      const isChange = branch === CHANGE_BRANCH
      const amount = new BigNumber(value)
      const blockHeight = block?.height
      return [{ hash, outputIndex, blockHeight, address, value: amount, rbf, isChange }]
    }),
  )
}

/** The branch of each own address. */
export function createBranchLookup(branches: Branches): Map<string, number> {
  return new Map(
    branches.flatMap((histories, branch) =>
      histories.map(({ address }) => [address, branch] as const),
    ),
  )
}

export function listInputKeys({ inputs }: ExplorerTransaction): string[] {
  return inputs.map(({ output_hash, output_index }) =>
    toInputKey({ hash: output_hash, outputIndex: output_index }),
  )
}
