import type { ChainEntry } from './chain.ts'
import { tokenInterface } from './contracts.ts'
import type { Hex } from './hex.ts'
import type { Log } from './machine.ts'
import type { OpenedChain } from './open-chain.ts'

export type TokenTransfer = { contract: Hex; from: Hex; to: Hex; amount: bigint }

const transferTopic = tokenInterface.getEvent('Transfer')?.topicHash

export function listTokenTransfers({ outcome }: ChainEntry): TokenTransfer[] {
  return outcome.logs.flatMap(log => readTransfer(log) ?? [])
}

function readTransfer({ address, topics, data }: Log): TokenTransfer | undefined {
  const [kind, from, to] = topics
  if (kind !== transferTopic || !from || !to || data === '0x') return undefined
  return { contract: address, from: addressIn(from), to: addressIn(to), amount: BigInt(data) }
}

const addressIn = (topic: Hex): Hex => `0x${topic.slice(-40)}`

/** Everything that touched an address, oldest first. */
export function listHistory(chain: OpenedChain, address: string): ChainEntry[] {
  const asked = address.toLowerCase()
  const touches = (entry: ChainEntry) =>
    entry.outcome.calls.some(({ from, to }) => from === asked || to === asked) ||
    listTokenTransfers(entry).some(({ from, to }) => from === asked || to === asked)
  return chain.listBlocks().flatMap(({ entries }) => entries.filter(touches))
}
