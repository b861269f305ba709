import { afterEach, expect, test, vi } from 'vitest'
import { KovaConfig } from '#core/config/kova-config.ts'
import { readPrivateHistory } from './private-history.ts'

afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

const makeRecord = (name: string, microcredits: string, transaction_id: string, spent = false) => ({
  record_ciphertext: name,
  commitment: name,
  tag: name,
  program_name: 'credits.aleo',
  function_name: 'fee_private',
  transaction_id,
  block_height: 7,
  block_timestamp: 1_800_000_000,
  spent,
  microcredits,
  decryptedData: {},
})

test('a private payment that the network refuses costs its fee, and nothing else', async () => {
  const spend = (tag: string) => ({
    id: 'au1',
    program: 'credits.aleo',
    function: 'transfer_private',
    inputs: [{ type: 'record', id: '1', tag }],
    outputs: [],
    tpk: '',
  })
  const details = {
    status: 'Rejected',
    block_hash: 'ab1',
    block_height: 7,
    fee_value: 2308,
    execution: { transitions: [spend('coins')] },
    fee: { transition: spend('small') },
  }
  vi.stubGlobal('fetch', async () => Response.json(details))
  const apiUrls = { node: 'https://node.example' }
  vi.spyOn(KovaConfig, 'getValueByKey').mockReturnValue({ apiUrls, networkType: 'mainnet' })
  const records = [
    makeRecord('coins', '5000000', 'at1before'),
    makeRecord('small', '100000', 'at1before', true),
    makeRecord('change', '97692', 'at1refused'),
  ]
  const { operations } = await readPrivateHistory({
    currencyId: 'aleo',
    account: { id: 'account', freshAddress: 'aleo1own' },
    viewKey: '',
    records,
    known: new Set(['at1before']),
    readRecords: records,
    signal: new AbortController().signal,
    onProgress: () => undefined,
  })
  expect(operations).toMatchObject([{ type: 'FEES', hasFailed: true }])
  expect(operations[0]?.value.toFixed()).toBe('2308')
})
