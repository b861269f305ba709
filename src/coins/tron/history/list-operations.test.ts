import { afterEach, expect, test, vi } from 'vitest'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { listOperations } from './list-operations.ts'

const own = 'TUEZSdKsoDHQMeZwihtdoBiN46zxhGWYdH'
const other = 'TPL66VK2gCXNCD7EJg9pgJRfqcRazjhUZY'
const context = {
  config: async () => ({ explorer: { url: 'http://tron.test' } }),
} as unknown as CoinApiContext

const now = 1_800_000_000_000
const block_timestamp = now - 300_000
const answers: Record<string, object> = {
  getnowblock: {
    blockID: 'ab',
    block_header: { raw_data: { number: 5000, timestamp: now } },
  },
  transactions: { data: [] },
  trc20: {
    data: [
      {
        transaction_id: '01',
        token_info: { address: other },
        block_timestamp,
        from: other,
        to: own,
        value: '7',
      },
    ],
  },
  'internal-transactions': {
    data: [
      {
        internal_tx_id: '02',
        tx_id: '03',
        block_timestamp,
        from_address: other,
        to_address: own,
        data: { call_value: { _: 9 } },
      },
    ],
  },
}

afterEach(() => vi.unstubAllGlobals())

test('without receipts, a token has arrived about then, and coins of a contract may have gone back', async () => {
  vi.stubGlobal('fetch', async (url: string) =>
    Response.json(answers[new URL(url).pathname.split('/').at(-1) ?? ''] ?? {}),
  )
  const items = await readAllPages(cursor =>
    listOperations(context, own, { minHeight: 0, ...(cursor && { cursor }) }),
  )
  expect(items).toMatchObject([{ type: 'IN', value: 7n, tx: { block: { height: 4900 } } }])
})
