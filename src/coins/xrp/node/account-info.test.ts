import { afterEach, expect, test, vi } from 'vitest'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { fetchAccountInfo } from './account-info.ts'

const context = { config: async () => ({ node: 'http://node.test' }) } as unknown as CoinApiContext

afterEach(() => vi.useRealTimers())

test.each(['-5', '1e3', undefined])(
  'a node that calls %s a balance is not believed',
  async Balance => {
    const account_data = { Balance, OwnerCount: 0, Sequence: 1 }
    const fetch = async () => Response.json({ result: { status: 'success', account_data } })
    vi.stubGlobal('fetch', fetch)
    await expect(fetchAccountInfo(context, 'rOwn')).rejects.toThrow('is no balance')
  },
)

test('a node that is busy for a moment is asked again', async () => {
  vi.useFakeTimers()
  const account_data = { Balance: '7', OwnerCount: 0, Sequence: 1 }
  const answers = [
    { status: 'error', error: 'slowDown' },
    { status: 'error', error: 'tooBusy' },
  ]
  const fetch = async () =>
    Response.json({ result: answers.shift() ?? { status: 'success', account_data } })
  vi.stubGlobal('fetch', fetch)
  const found = fetchAccountInfo(context, 'rOwn')
  await vi.advanceTimersByTimeAsync(3000)
  expect(await found).toMatchObject({ balance: '7' })
})
