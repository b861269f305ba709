import { base64 } from '@scure/base'
import { xdr } from '@stellar/stellar-base'
import { expect, test, vi } from 'vitest'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { broadcast } from './broadcast.ts'
import { decodeResult } from './decode-result.ts'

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
  [
    400,
    {
      title: 'Bad Request',
      extras: { reason: 'base64 is broken', invalid_field: 'tx', result_xdr: '?' },
    },
    {
      message: 'base64 is broken (field: tx)',
      decodedResultXdr: { decodeFailed: true, rawResultXdrBase64: '?' },
    },
  ],
  // The ledger may still take it: core says "perhaps sent" to these.
  [504, { title: 'Timeout' }, { name: 'TalisoAPI5xx' }],
])('status %i with %j', async (status, body, expected) => {
  vi.stubGlobal('fetch', async () => Response.json(body, { status }))
  await expect(broadcast(context, 'AAAA')).rejects.toMatchObject(expected)
})

test("each outcome has the name that the ledger's own library gives it", () => {
  type Library = { _members: Record<string, { name: string; value: number }> }
  const outcomes = Object.values((xdr.TransactionResultCode as unknown as Library)._members)
  expect(outcomes.length).toBeGreaterThan(18)
  for (const { name, value } of outcomes) {
    const result = new Uint8Array(16)
    const view = new DataView(result.buffer)
    view.setBigInt64(0, 100n)
    view.setInt32(8, value)
    const expected = { feeChargedStroops: '100', resultSwitch: name }
    expect(decodeResult(base64.encode(result))).toEqual(expected)
  }
})
