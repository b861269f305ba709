import { findOutputAddress } from '#coins/bitcoin/address/currency-codec.ts'
import type { ExplorerBlock, ExplorerTransaction } from '#coins/bitcoin/node/explorer-protocol.ts'
import type { Chain } from './chain.ts'
import { type ChainBlock, type LedgerEntry, toId } from './ledger.ts'
import { feeOf } from './transaction-checks.ts'

export function describeBlock({ height, hash, time }: ChainBlock): ExplorerBlock {
  return { height, hash, time: time.toISOString() }
}

export function describeTransaction(
  { id, transaction, block, receivedAt }: LedgerEntry,
  chain: Chain,
): ExplorerTransaction {
  return {
    id,
    block: block && describeBlock(block),
    received_at: receivedAt.toISOString(),
    fees: String(feeOf(transaction, chain)),
    inputs: transaction.ins.map(({ hash, index, sequence }) => ({
      output_hash: toId(hash),
      output_index: index,
      sequence,
      ...describeOutput(toId(hash), index, chain),
    })),
    outputs: transaction.outs.map(({ value }, index) => ({
      output_index: index,
      value: String(value),
      ...describeOutput(id, index, chain),
      spent_at_height: chain.findSpender(id, index)?.block?.height,
    })),
  }
}

/** The outputs of an address that no transaction spends, not even a waiting one. */
export function describeUtxos(
  { id, transaction, block }: LedgerEntry,
  script: Uint8Array,
  chain: Chain,
) {
  return transaction.outs.flatMap((output, index) => {
    const isUnspent = !chain.findSpender(id, index) && Buffer.compare(output.script, script) === 0
    const { value } = output
    return isUnspent
      ? [
          {
            output_hash: id,
            output_index: index,
            value: String(value),
            block_height: block?.height,
          },
        ]
      : []
  })
}

function describeOutput(id: string, index: number, { findOutput, rules }: Chain) {
  const output = findOutput(id, index)
  if (!output) return {}
  return { value: String(output.value), address: findOutputAddress(output.script, rules.codec) }
}
