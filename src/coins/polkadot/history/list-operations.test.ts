import { afterEach, expect, test, vi } from 'vitest'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { writeAddress } from '../address.ts'
import { listOperations } from './list-operations.ts'

const [owner = '', validator = ''] = [1, 2].map(byte =>
  writeAddress('assethub_polkadot', new Uint8Array(32).fill(byte)),
)
const context: CoinApiContext = {
  currencyId: 'assethub_polkadot',
  config: async () => ({ indexer: { url: 'http://indexer' } }),
  logger: () => undefined,
}
const time = { block_num: 70, block_timestamp: 1_800_000_000 }
const withdrawal = {
  ...time,
  success: true,
  fee: '15',
  extrinsic_hash: '0xa',
  extrinsic_index: '70-1',
  call_module: 'staking',
  call_module_function: 'withdraw_unbonded',
}
const reward = {
  ...time,
  event_index: '81-4',
  event_id: 'Rewarded',
  amount: '9',
  validator_stash: validator,
}
const answers: Record<string, unknown> = {
  '/api/v2/scan/transfers': { transfers: null },
  '/api/v2/scan/extrinsics': { extrinsics: [null, withdrawal, { ...withdrawal, fee: null }] },
  '/api/scan/extrinsic/params': [{}, null],
  '/api/scan/extrinsic': {
    event: [{ event_id: 'Withdrawn', params: '[{"value":"0x12"},{"value":"700"}]' }],
  },
  '/api/v2/scan/account/reward_slash': { list: [{ ...reward, block_timestamp: null }, reward] },
}

afterEach(() => vi.unstubAllGlobals())

test('odd records of a stake are left out, and a withdrawal tells what came back', async () => {
  vi.stubGlobal('fetch', async (input: RequestInfo | URL) =>
    Response.json({ code: 0, data: answers[new URL(String(input)).pathname] }),
  )
  const items = await readAllPages(cursor =>
    listOperations(context, owner, { minHeight: 0, order: 'desc', ...(cursor && { cursor }) }),
  )
  expect(items).toMatchObject([
    { type: 'WITHDRAW_UNBONDED', details: { withdrawUnbondedAmount: '700' } },
    { type: 'REWARD_PAYOUT', senders: [validator], value: 9n },
  ])
})
