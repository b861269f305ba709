import type { PreparedTransaction, Value } from '@canton-network/core-ledger-proto'
import type { Transfer } from './write-transaction.ts'

/** What the ledger will do, as the chain's own library reads it. */
export type ReadTransaction = {
  party: string
  choice: string
  contractId: string
  transfer?: Transfer | undefined
}

export function readTransaction({ transaction, metadata }: PreparedTransaction): ReadTransaction {
  const root = transaction?.nodes.find(({ nodeId }) => nodeId === transaction.roots[0])
  const { versionedNode } = root ?? {}
  const node = versionedNode?.oneofKind === 'v1' ? versionedNode.v1.nodeType : undefined
  if (node?.oneofKind !== 'exercise') throw new Error('The transaction does nothing')
  const { choiceId, contractId, chosenValue } = node.exercise
  const transfer = readFields(chosenValue).transfer
  return {
    party: metadata?.submitterInfo?.actAs.join() ?? '',
    choice: choiceId,
    contractId,
    transfer: transfer && readTransfer(readFields(transfer)),
  }
}

type Fields = Record<string, Value | undefined>

function readFields(value?: Value): Fields {
  if (value?.sum.oneofKind !== 'record') return {}
  return Object.fromEntries(value.sum.record.fields.map(field => [field.label, field.value]))
}

function readText(value?: Value): string {
  const { sum } = value ?? {}
  if (sum?.oneofKind === 'party') return sum.party
  if (sum?.oneofKind === 'text') return sum.text
  if (sum?.oneofKind === 'numeric') return sum.numeric
  return sum?.oneofKind === 'timestamp' ? sum.timestamp : ''
}

function readTransfer(fields: Fields): Transfer {
  const instrument = readFields(fields.instrumentId)
  const values = readFields(fields.meta).values?.sum
  const entries = values?.oneofKind === 'textMap' ? values.textMap.entries : []
  return {
    sender: readText(fields.sender),
    receiver: readText(fields.receiver),
    amount: readText(fields.amount),
    instrument: { id: readText(instrument.id), admin: readText(instrument.admin) },
    executeBefore: BigInt(readText(fields.executeBefore)),
    reason: readText(entries[0]?.value),
  }
}
