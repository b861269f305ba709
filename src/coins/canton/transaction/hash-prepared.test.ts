import { PreparedTransaction, type Value } from '@canton-network/core-ledger-proto'
import { hashPreparedTransaction } from '@canton-network/core-tx-visualizer'
import { bytesToHex } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { expect, test } from 'vitest'
import { hashPrepared } from './hash-prepared.ts'
import { readPreparedTransaction } from './prepared-transaction.ts'

const template = { packageId: 'ab12', moduleName: 'Splice.Amulet', entityName: 'Amulet' }
const parties = { signatories: ['a::1220'], stakeholders: ['a::1220', 'b::1220'] }
const head = { lfVersion: '2.1', packageName: 'splice', templateId: template }
const seed = (byte: number) => new Uint8Array(32).fill(byte)

const sums: Value['sum'][] = [
  { oneofKind: 'unit', unit: {} },
  { oneofKind: 'bool', bool: false },
  { oneofKind: 'bool', bool: true },
  { oneofKind: 'int64', int64: '-12' },
  { oneofKind: 'numeric', numeric: '12.5000000000' },
  { oneofKind: 'timestamp', timestamp: '1798761600000000' },
  { oneofKind: 'date', date: 20_454 },
  { oneofKind: 'party', party: 'a::1220' },
  { oneofKind: 'text', text: 'Grüße' },
  { oneofKind: 'contractId', contractId: '00ab' },
  { oneofKind: 'enum', enum: { constructor: 'On' } },
  { oneofKind: 'optional', optional: {} },
  { oneofKind: 'optional', optional: { value: text('x') } },
  { oneofKind: 'list', list: { elements: [text('x'), text('')] } },
  { oneofKind: 'textMap', textMap: { entries: [{ key: 'k', value: text('v') }] } },
  { oneofKind: 'genMap', genMap: { entries: [{ key: text('k'), value: text('v') }] } },
  { oneofKind: 'variant', variant: { variantId: template, constructor: 'Some', value: text('') } },
]

function text(value: string): Value {
  return { sum: { oneofKind: 'text', text: value } }
}

const record: Value = {
  sum: {
    oneofKind: 'record',
    record: {
      recordId: template,
      fields: sums.map((sum, index) => ({ label: index ? `f${index}` : '', value: { sum } })),
    },
  },
}
const create = { ...head, ...parties, contractId: '00ff', argument: record }

function write(metadata: Partial<PreparedTransaction['metadata']> = {}): string {
  const nodes = [
    {
      oneofKind: 'exercise' as const,
      exercise: {
        ...head,
        ...parties,
        contractId: '00aa',
        actingParties: ['a::1220'],
        interfaceId: template,
        choiceId: 'Transfer',
        chosenValue: record,
        consuming: true,
        children: ['1', '2', '3'],
        exerciseResult: text('done'),
        choiceObservers: ['c::1220'],
      },
    },
    { oneofKind: 'create' as const, create },
    {
      oneofKind: 'fetch' as const,
      fetch: { ...head, ...parties, contractId: '00bb', actingParties: ['a::1220'] },
    },
    { oneofKind: 'rollback' as const, rollback: { children: ['4'] } },
    { oneofKind: 'create' as const, create },
  ]
  const bytes = PreparedTransaction.toBinary({
    transaction: {
      version: '2.1',
      roots: ['0'],
      nodes: nodes.map((nodeType, id) => ({
        nodeId: String(id),
        versionedNode: { oneofKind: 'v1', v1: { nodeType } },
      })),
      nodeSeeds: [0, 1, 4].map(nodeId => ({ nodeId, seed: seed(nodeId + 1) })),
    },
    metadata: {
      submitterInfo: { actAs: ['a::1220'], commandId: 'command' },
      synchronizerId: 'global::1220',
      mediatorGroup: 1,
      transactionUuid: '5c1f',
      preparationTime: 1_798_761_600_000_000n,
      inputContracts: [
        {
          contract: { oneofKind: 'v1', v1: create },
          createdAt: 1_798_761_500_000_000n,
          eventBlob: seed(9),
        },
      ],
      globalKeyMapping: [],
      ...metadata,
    },
  })
  return base64.encode(bytes)
}

test('the hash is the one that the ledger signs, for each kind of node and value', async () => {
  for (const serialized of [
    write(),
    write({ minLedgerEffectiveTime: 0n, maxLedgerEffectiveTime: 1_798_761_700_000_000n }),
  ]) {
    const own = bytesToHex(hashPrepared(readPreparedTransaction(serialized)))
    expect(own).toBe(await hashPreparedTransaction(serialized, 'hex'))
  }
})
