import { base64 } from '@scure/base'
import { UntrueChainData } from '#core/errors/coin-errors.ts'
import { type Message, readMessage } from './read-message.ts'

/** What the gateway has prepared, as it will stand on the ledger. */
export type PreparedTransaction = { transaction: Message; metadata: Message; nodes: LedgerNode[] }

export type NodeKind = 'create' | 'fetch' | 'exercise' | 'rollback'
export type LedgerNode = { id: string; kind: NodeKind; content: Message; bytes: Uint8Array }

const kinds = new Map<number, NodeKind>([
  [1, 'create'],
  [2, 'fetch'],
  [3, 'exercise'],
  [4, 'rollback'],
])

/** Where the ledger's versions of a message stand: the first version is all that there is. */
const FIRST_VERSION = 1000

export function readPreparedTransaction(serialized: string): PreparedTransaction {
  const prepared = readMessage(base64.decode(serialized))
  const transaction = prepared.message(1)
  return {
    transaction,
    metadata: prepared.message(2),
    nodes: transaction.messages(3).map(readNode),
  }
}

function readNode(node: Message): LedgerNode {
  const { number = 0, data } = node.message(FIRST_VERSION).chosen() ?? {}
  const kind = kinds.get(number)
  if (!kind || !data) throw new UntrueChainData('A node of the transaction cannot be read')
  // The first one has no number: zeros are left out.
  return { id: node.text(1) || '0', kind, content: readMessage(data), bytes: node.bytes }
}

export const getActors = ({ metadata }: PreparedTransaction): string[] =>
  metadata.message(2).texts(1)

type InputContract = { contract: Message; createdAt: bigint }

export const listInputs = ({ metadata }: PreparedTransaction): InputContract[] =>
  metadata.messages(7).map(input => ({
    contract: input.message(1),
    createdAt: input.number(FIRST_VERSION),
  }))
