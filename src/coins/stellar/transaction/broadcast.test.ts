import { expect, test, vi } from 'vitest'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { broadcast } from './broadcast.ts'

const context = {
  config: async () => ({ explorer: { url: 'http://horizon.test' } }),
} as unknown as CoinApiContext

const failed = (transaction: string, operations?: string[]) => ({
  detail: 'The transaction failed.',
  extras: { result_codes: { transaction, operations } },
})

test.each([
  [400, failed('tx_too_late'), { name: 'TransactionExpired' }],
  [400, failed('tx_bad_seq'), { name: 'UsedNonceError' }],
  [
    400,
    failed('tx_failed', ['op_success', 'op_no_trust']),
    {
      name: 'StellarBroadcastFailedError',
      message: 'The recipient does not accept this asset',
      horizonOperationCodes: ['op_success', 'op_no_trust'],
    },
  ],
  [400, failed('tx_new'), { message: 'The transaction failed.' }],
  // The ledger may still take it: core says "perhaps sent" to these.
  [504, { title: 'Timeout' }, { name: 'TalisoAPI5xx' }],
])('status %i with %j', async (status, body, expected) => {
  vi.stubGlobal('fetch', async () => Response.json(body, { status }))
  await expect(broadcast(context, 'AAAA')).rejects.toMatchObject(expected)
})
