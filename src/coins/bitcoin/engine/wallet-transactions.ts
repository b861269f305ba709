import { BigNumber } from '#core/amounts/big-number.ts'
import type { ExplorerTransaction } from '../node/explorer-protocol.ts'
import { toInputKey } from '../operation-extra.ts'
import type { BitcoinOutput } from '../transaction-ends.ts'
import { CHANGE_BRANCH, indexAddresses, type XpubEngine } from './xpub-engine.ts'

/** Each transaction once, also when it concerns several addresses. */
export function listTransactions({ branches }: XpubEngine): ExplorerTransaction[] {
  const byId = new Map<string, ExplorerTransaction>()
  const histories = branches.flat()
  // One address may have been asked before the transaction got into its block, another one after.
  for (const { pending } of histories)
    for (const transaction of pending) byId.set(transaction.id, transaction)
  for (const { confirmed } of histories)
    for (const transaction of confirmed) byId.set(transaction.id, transaction)
  return [...byId.values()]
}

/** What the account can spend. */
export function listUnspentOutputs(engine: XpubEngine): BitcoinOutput[] {
  const transactions = listTransactions(engine)
  const addresses = indexAddresses(engine)
  const spent = new Set(transactions.flatMap(listInputKeys))
  return transactions.flatMap(transaction =>
    transaction.outputs.flatMap(({ address = '', output_index: outputIndex, value }) => {
      const { id: hash, block } = transaction
      const owner = addresses.get(address)
      if (!owner || spent.has(toInputKey({ hash, outputIndex }))) return []
      return {
        hash,
        outputIndex,
        blockHeight: block?.height,
        address,
        value: new BigNumber(value),
        rbf: isReplaceable(transaction),
        isChange: owner.account === CHANGE_BRANCH,
      }
    }),
  )
}

export function listInputKeys({ inputs }: ExplorerTransaction): string[] {
  return inputs.map(({ output_hash, output_index }) =>
    toInputKey({ hash: output_hash, outputIndex: output_index }),
  )
}

/** An input with a higher sequence forbids that its transaction is replaced (BIP 125). */
const LAST_REPLACEABLE_SEQUENCE = 0xfffffffd

function isReplaceable({ block, inputs }: ExplorerTransaction): boolean {
  return (
    !block && inputs.some(({ sequence }) => (sequence ?? 0xffffffff) <= LAST_REPLACEABLE_SEQUENCE)
  )
}
