import { expect, test } from 'vitest'
import type { ChainOperation } from '#core/model/coin-api.ts'
import { toOperations } from './chain-operations.ts'

const owner = { id: 'id', freshAddress: 'me' }
const block = { height: 1, hash: 'b', time: new Date(0) }

type Item = [type: string, value: bigint, details?: ChainOperation['details']]

function list(items: Item[], tx: Partial<ChainOperation['tx']> = {}): ChainOperation[] {
  return items.map(([type, value, details], index) => ({
    id: String(index),
    type,
    value,
    asset: { type: 'native' },
    senders: [type === 'IN' ? 'other' : 'me'],
    recipients: [],
    tx: { hash: 'h', block, fees: 3n, date: block.time, failed: false, ...tx },
    details,
  }))
}

test.each<[string, ChainOperation[], string[]]>([
  ['sent', list([['OUT', 10n]]), ['id-h-OUT 13']],
  ['sent, paid by another', list([['OUT', 10n]], { feesPayer: 'other' }), ['id-h-OUT 10']],
  ['received', list([['IN', 10n]]), ['id-h-IN 10']],
  [
    'sent to itself',
    list([
      ['OUT', 10n],
      ['IN', 10n],
    ]),
    ['id-h-OUT 13', 'id-h-IN 10'],
  ],
  ['nothing but the fee', list([['OUT', 0n]]), ['id-h-FEES 3']],
  ['failed', list([['OUT', 10n]], { failed: true }), ['id-h-FEES 3']],
  ['failed to arrive', list([['IN', 10n]], { failed: true }), []],
  ['a collectible', list([['IN', 1n, { talisoOpType: 'NFT_IN' }]]), []],
  ['staked', list([['DELEGATE', 10n]]), ['id-h-DELEGATE 13']],
  ['ready for a token', list([['ASSOCIATE_TOKEN', 0n]]), ['id-h-ASSOCIATE_TOKEN 3']],
  [
    'sent, with a fee that a token paid',
    list([['OUT', 10n, { feeCurrencyAddress: '0xf' }]]),
    ['id-h-OUT 10'],
  ],
  [
    'two payments, one fee',
    list([
      ['OUT', 10n],
      ['OUT', 20n],
    ]),
    ['id-h-OUT 13', 'id-h-OUT-i1 20'],
  ],
  [
    'a fee listed apart',
    list([
      ['FEES', 0n],
      ['OUT', 10n],
    ]),
    ['id-h-OUT 13'],
  ],
  [
    'a batch and its parts',
    list([
      ['OUT', 30n],
      ['OUT', 10n, { internal: true }],
      ['OUT', 20n, { internal: true }],
    ]),
    ['id-h-OUT 33', 'id-h-OUT-i0 10', 'id-h-OUT-i1 20'],
  ],
])('%s', (_name, items, expected) => {
  const operations = toOperations(items, owner)
  expect(operations.map(({ id, value }) => `${id} ${value}`)).toEqual(expected)
})

test('a transaction without a date or an amount is left out, whole', () => {
  const parts = list(
    [
      ['OUT', 10n],
      ['OUT', undefined as unknown as bigint],
    ],
    { hash: 'part' },
  )
  const undated = list([['IN', 10n]], { hash: 'undated', date: new Date('soon') })
  const found = toOperations([...parts, ...undated, ...list([['IN', 10n]])], owner)
  expect(found.map(({ hash }) => hash)).toEqual(['h'])
})
