import { afterEach, expect, test, vi } from 'vitest'
import { KovaConfig } from '#core/config/kova-config.ts'
import { toOperations } from '#core/generic-bridge/reading/chain-operations.ts'
import { dropRepeatedOperations } from '#core/generic-bridge/reading/history-pages.ts'
import { listPublicOperations } from './list-operations.ts'

afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

const own = 'aleo1own'
const friend = 'aleo1friend'

const paid = (payer: string) => ({
  status: 'Accepted',
  block_hash: 'ab1',
  block_height: 7,
  fee_value: 10,
  fee: {
    transition: {
      ...{ id: 'au1fee', program: 'credits.aleo', function: 'fee_public', inputs: [], tpk: '' },
      outputs: [{ type: 'future', id: '1', value: `{ arguments: [ ${payer}, 10u64 ] }` }],
    },
  },
})

test.each([
  [
    'a program pays the same twice',
    [
      { transition_id: 'au1a', function_id: 'transfer_public', sender_address: own },
      { transition_id: 'au1b', function_id: 'transfer_public', sender_address: own },
    ],
    ['OUT 110', 'OUT 100'],
  ],
  [
    'the account’s own private coins come back, and it pays the fee in public',
    [{ function_id: 'transfer_private_to_public', sender_address: null, recipient_address: own }],
    ['IN 100', 'FEES 10'],
  ],
])('%s: the history adds up to the balance', async (_name, rows, expected) => {
  const row = {
    transaction_id: 'at1',
    transaction_status: 'Accepted',
    block_number: 7,
    block_timestamp: '1800000000',
    program_id: 'credits.aleo',
    recipient_address: friend,
    amount: 100,
  }
  const transactions = rows.map(changes => ({ ...row, ...changes }))
  vi.stubGlobal('fetch', async (url: string) =>
    Response.json(url.includes('/transactions/') ? { transactions } : paid(own)),
  )
  const apiUrls = { node: 'https://node.example' }
  vi.spyOn(KovaConfig, 'getValueByKey').mockReturnValue({ apiUrls, networkType: 'mainnet' })
  // What one case has asked, the other must not find again.
  const currencyId = `aleo ${rows.length}`
  const options = { minHeight: 0, order: 'desc' } as const
  const { items } = await listPublicOperations(currencyId, own, options)
  const operations = toOperations(dropRepeatedOperations(items), {
    id: 'account',
    freshAddress: own,
  })
  expect(operations.map(({ type, value }) => `${type} ${value}`)).toEqual(expected)
})
