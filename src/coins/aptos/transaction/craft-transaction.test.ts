import { Deserializer, RawTransaction } from '@aptos-labs/ts-sdk'
import { hexToBytes } from '@noble/hashes/utils.js'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import type { CoinApiContext, Intent } from '#core/model/coin-api.ts'
import { craftTransaction } from './craft-transaction.ts'

beforeEach(() => setEnv('APTOS_API_ENDPOINT', 'http://node.test'))
afterEach(() => {
  vi.unstubAllGlobals()
  setEnv('APTOS_API_ENDPOINT', '')
})

test.each([
  ['a little ahead', 60, 660],
  ['in the year 2100', 2_300_000_000, 86_400],
])(
  'a node whose clock is %s never makes a payment wait for more than a day',
  async (_case, ahead, expected) => {
    const now = Math.floor(Date.now() / 1000)
    const ledger_timestamp = String((now + ahead) * 1_000_000)
    vi.stubGlobal('fetch', async () => Response.json({ ledger_timestamp }))
    const address = `0x${'1'.repeat(64)}`
    const asset = { type: 'native' }
    const intent = {
      type: 'send',
      sender: address,
      recipient: address,
      amount: 1n,
      sequence: 0n,
      asset,
    }
    const context = { currencyId: 'aptos' } as CoinApiContext
    const { transaction } = await craftTransaction(context, intent as unknown as Intent)
    const raw = RawTransaction.deserialize(new Deserializer(hexToBytes(transaction)))
    const seconds = Number(raw.expiration_timestamp_secs) - now
    expect(Math.abs(seconds - expected)).toBeLessThan(5)
  },
)
