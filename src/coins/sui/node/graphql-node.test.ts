import { afterEach, expect, test, vi } from 'vitest'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { getBlock } from '../history/blocks.ts'
import { listOperations } from '../history/list-operations.ts'

afterEach(() => vi.unstubAllGlobals())

const me = `0x${'1'.repeat(64)}`
const friend = `0x${'2'.repeat(64)}`
const node = { transport: 'graphql', graphqlUrl: 'https://sui.test/graphql', grpcUrl: '' }
const context: CoinApiContext = { currencyId: 'sui', config: async () => ({ node }), logger() {} }

/** As the service writes it: its JSON has the names of the other interface's messages. */
const makeTransaction = (digest: string, amount: number, accumulatorWrite?: object) => ({
  digest,
  transactionJson: {
    sender: me,
    gasPayment: { owner: me },
    kind: {
      kind: 'PROGRAMMABLE_TRANSACTION',
      programmableTransaction: { inputs: [], commands: [] },
    },
  },
  effects: {
    effectsJson: {
      status: { success: true },
      gasUsed: { computationCost: '750', storageCost: '2000', storageRebate: '1000' },
      changedObjects: accumulatorWrite ? [{ accumulatorWrite }] : [],
    },
    balanceChangesJson: [
      { address: friend, coinType: `0x${'2'.padStart(64, '0')}::sui::SUI`, amount: `${amount}` },
    ].concat(
      accumulatorWrite
        ? []
        : { address: me, coinType: '0x2::sui::SUI', amount: `${-amount - 1750}` },
    ),
    timestamp: '2026-05-04T03:02:01.5Z',
    checkpoint: { sequenceNumber: 77 },
    events: { nodes: [] },
  },
})

test('the history comes over GraphQL as well, newest first, in spite of a lost answer and a bad entry', async () => {
  const fromFunds = {
    address: me,
    accumulatorType: '0x2::balance::Balance<0x2::sui::SUI>',
    operation: 'SPLIT',
    integerValue: '6750',
  }
  const nodes = [makeTransaction('older', 3000), makeTransaction('newer', 5000, fromFunds)]
  nodes[0]?.effects.balanceChangesJson.push({ address: 7 } as never)
  const pageInfo = { hasPreviousPage: true, startCursor: 'next', hasNextPage: false, endCursor: '' }
  let asked = 0
  vi.stubGlobal('fetch', async (address: string) => {
    // What other tests have left running asks others.
    if (address === node.graphqlUrl && asked++ === 0) throw new TypeError('fetch failed')
    return Response.json({ data: { transactions: { pageInfo, nodes } } })
  })

  const { items, next } = await listOperations(context, me, { minHeight: 70 })
  expect(next).toBe('next')
  expect(items).toMatchObject([
    { type: 'OUT', value: 5000n, recipients: [friend], tx: { hash: 'newer', fees: 1750n } },
    {
      type: 'OUT',
      value: 3000n,
      recipients: [friend],
      tx: { hash: 'older', block: { height: 77 } },
    },
  ])
  expect(items[0]?.tx.date).toEqual(new Date('2026-05-04T03:02:01.500Z'))
  expect(asked).toBe(2)
})

test('a block names what the chain does by itself, and a refusal has its status', async () => {
  const payment = makeTransaction('payment', 3000)
  const { transactionJson } = payment
  const kind = { kind: 'CHANGE_EPOCH', changeEpoch: {} }
  const change = { ...payment, digest: 'change', transactionJson: { ...transactionJson, kind } }
  const checkpoint = {
    digest: 'block',
    sequenceNumber: 77,
    timestamp: '2026-05-04T03:02:01.5Z',
    transactions: { pageInfo: { hasNextPage: false }, nodes: [payment, change] },
  }
  vi.stubGlobal('fetch', async () => Response.json({ data: { checkpoint } }))
  const { transactions } = await getBlock(context, 77)
  expect(transactions.map(({ hash, details }) => [hash, details])).toEqual([
    ['payment', undefined],
    ['change', { systemTransaction: 'ChangeEpoch' }],
  ])

  vi.stubGlobal('fetch', async () => Response.json({ message: 'no access' }, { status: 403 }))
  await expect(getBlock(context, 77)).rejects.toThrow('Sui GraphQL HTTP 403 no access')
})
