import { expect, test, vi } from 'vitest'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { listOperations } from './list-operations.ts'

const context = {
  config: async () => ({ explorer: { url: 'http://horizon.test', fetchLimit: 100 } }),
} as unknown as CoinApiContext

const idAt = (ledger: number) => String((BigInt(ledger) << 32n) + 4097n)
const stepAt = (ledger: number, source_account: string) => ({
  id: idAt(ledger),
  type: 'payment',
  created_at: '2026-05-01T10:00:00Z',
  transaction_successful: true,
  source_account,
  transaction: { hash: `${ledger}`, source_account, fee_charged: '100', memo_type: 'none' },
})
const effectAt = (ledger: number, type: string, amount: string) => ({
  paging_token: `${idAt(ledger)}-1`,
  type,
  asset_type: 'native',
  amount,
  sold_amount: amount,
  sold_asset_type: 'native',
  bought_amount: '0',
  bought_asset_type: 'native',
})

/** In ledger 20, somebody takes an offer of the account: that is not among its own steps. */
const steps = [stepAt(30, 'GOWN'), stepAt(10, 'GOWN'), stepAt(5, 'GOWN')]
const effects = [
  effectAt(30, 'account_debited', '3'),
  effectAt(20, 'trade', '2'),
  effectAt(10, 'account_debited', '1'),
  effectAt(5, 'account_debited', '0.5'),
]

function serve(input: string) {
  const { pathname, searchParams } = new URL(input)
  const [, kind, id] = /(operations|effects)(?:\/(\d+))?$/.exec(pathname) ?? []
  if (id) return Response.json(stepAt(Number(BigInt(id) >> 32n), 'GOTHER'))
  const end = BigInt(searchParams.get('cursor')?.split('-')[0] ?? idAt(99))
  const records: { id?: string; paging_token?: string }[] = kind === 'effects' ? effects : steps
  const placeOf = ({ id, paging_token = '' }: (typeof records)[number]) =>
    BigInt(id ?? paging_token.split('-')[0] ?? 0)
  // Shorter than anybody asks for.
  const page = records.filter(record => placeOf(record) < end).slice(0, 1)
  return Response.json({ _embedded: { records: page } })
}

test.each([
  [0, ['30 30000000', '20 20000000', '10 10000000', '5 5000000']],
  [10, ['30 30000000', '20 20000000', '10 10000000']],
])('from ledger %i on, short pages hide nothing', async (minHeight, expected) => {
  vi.stubGlobal('fetch', async (input: string) => serve(input))
  const items = await readAllPages(cursor =>
    listOperations(context, 'GOWN', { minHeight, ...(cursor && { cursor }) }),
  )
  const found = items.map(({ tx, value }) => `${tx.hash} ${value}`)
  expect(found.sort((a, b) => Number.parseInt(b, 10) - Number.parseInt(a, 10))).toEqual(expected)
})
