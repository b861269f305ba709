import { afterEach, expect, test, vi } from 'vitest'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { craftTransaction } from './craft-transaction.ts'

const context = {
  config: async () => ({ explorer: { url: 'http://tron.test' } }),
} as unknown as CoinApiContext
const intent = {
  intentType: 'transaction',
  type: 'send',
  sender: 'TQDyHP3QX24zSDn5418DHm2hvYs2wzuYYY',
  recipient: 'TR7NHqjeKQxGTCi8q8ZY4pL8otSzgjLj6t',
  amount: 1n,
  asset: { type: 'native' },
} as const

afterEach(() => vi.unstubAllGlobals())

test.each([
  ['tells the time', 0, 11 * 60],
  ['is ten hours ahead', 10, 10 * 3600 + 11 * 60],
])(
  'a payment stays pending for as long as it can happen when the node %s',
  async (_node, hours, seconds) => {
    const timestamp = Date.now() + hours * 3_600_000
    const raw_data = { number: 1000, timestamp }
    vi.stubGlobal('fetch', async () =>
      Response.json({ blockID: `${'ab'.repeat(28)}2b6653dc`, block_header: { raw_data } }),
    )
    const { validUntilHeight = 0 } = await craftTransaction(context, intent)
    expect((validUntilHeight - 1000) * 3).toBeGreaterThan(seconds - 10)
    expect((validUntilHeight - 1000) * 3).toBeLessThan(seconds + 10)
  },
)
