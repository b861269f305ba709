import { createRequire } from 'node:module'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { afterEach, expect, test, vi } from 'vitest'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { CoinApiContext, Intent } from '#core/model/coin-api.ts'
import { casperAccountHash, isValidCasperAddress } from './address.ts'
import { casperApi } from './coin-api.ts'
import { type CasperDeploy, toChainOperations } from './history/list-operations.ts'
import { combine } from './transaction/craft-transaction.ts'
import {
  type CasperTransfer,
  encodeUnsigned,
  hashTransfer,
} from './transaction/encode-transaction.ts'
import { validateIntent } from './transaction/validate-intent.ts'

// The types of the chain's library are not for this compiler.
const sdk = createRequire(import.meta.url)('casper-js-sdk')

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const key = secp256k1.utils.randomSecretKey()
const sender = `02${bytesToHex(secp256k1.getPublicKey(key))}`
const recipient = '02030d18d5bed9f5015824D89367EF448041E912F358655184412E48557491aAdB85'
const ed25519Address = `01${'3b6a27bcceb6a42d62a3a8d02a6f0d73653215771de243a63ac048a18b59da29'}`

test.each([
  [recipient, '2500000000', ''],
  [ed25519Address, '256', '0'],
  [recipient, '123456789012345678901', '18446744073709551614'],
])('%s gets %s: bytes, hash and signature are those of the chain’s library', (to, amount, id) => {
  const transfer: CasperTransfer = {
    sender,
    recipient: to,
    amount,
    payment: '100000000',
    transferId: id,
    time: 1_700_000_000_123,
    lifetime: 1_800_000,
  }
  const builder = new sdk.NativeTransferBuilder()
    .from(sdk.PublicKey.fromHex(sender))
    .target(sdk.PublicKey.fromHex(to))
    .amount(amount)
    .chainName('casper')
    .payment(100_000_000)
    .ttl(1_800_000)
    .timestamp(new sdk.Timestamp(new Date(transfer.time)))
  const expected = (id ? builder.id(id) : builder).build()
  expect(bytesToHex(encodeUnsigned(transfer))).toBe(bytesToHex(expected.toBytes()))

  const digest = sha256(hashTransfer(transfer))
  const low = secp256k1.Signature.fromBytes(secp256k1.sign(digest, key, { prehash: false }))
  const high = new secp256k1.Signature(low.r, secp256k1.Point.Fn.ORDER - low.s)
  const unsigned = JSON.stringify(transfer)
  const [signed, mended] = [low, high].map(one => combine(unsigned, [`02${one.toHex('compact')}`]))
  expect(mended).toBe(signed)
  expect(sdk.Transaction.fromJSON(JSON.parse(signed ?? '')).validate()).toBe(true)

  const other = JSON.stringify({ ...transfer, amount: `${amount}0` })
  expect(() => combine(other, [`02${low.toHex('compact')}`])).toThrow('signed something else')
})

test('checksums and account hashes are those of the chain’s library', () => {
  for (let count = 0; count < 20; count++) {
    const address = `02${bytesToHex(secp256k1.getPublicKey(secp256k1.utils.randomSecretKey()))}`
    const known = sdk.PublicKey.fromHex(address)
    const checked: string = known.toHex(true)
    expect(isValidCasperAddress(checked), checked).toBe(true)
    const swapped = checked.replace(/[a-f]/i, letter =>
      letter === letter.toLowerCase() ? letter.toUpperCase() : letter.toLowerCase(),
    )
    expect(isValidCasperAddress(swapped), swapped).toBe(false)
    expect(casperAccountHash(checked)).toBe(known.accountHash().toHex())
  }
  expect(casperAccountHash(ed25519Address)).toBe(
    sdk.PublicKey.fromHex(ed25519Address).accountHash().toHex(),
  )
  expect(isValidCasperAddress(`02${'f'.repeat(66)}`)).toBe(false)
})

test.each([
  [-32026, 'Purse not found', 0n],
  [-32003, 'state query failed: ValueNotFound', 0n],
  [-32003, 'Query failed', undefined],
  [-32013, 'Node is catching up', undefined],
])('code %s, "%s": only an unknown account is empty', async (code, message, balance) => {
  const answer = Promise.resolve(
    casperApi.getBalance(askedNode({ error: { code, message } }), sender),
  )
  if (balance === undefined) await expect(answer).rejects.toMatchObject({ name: 'NodeRefusal' })
  else expect(await answer).toEqual([{ value: balance, asset: { type: 'native' } }])
})

test.each([
  ['2026-01-01T00:00:00Z', null, true],
  ['2025-12-31T23:29:00Z', null, false],
  ['2025-12-31T23:29:00Z', { block_height: 1 }, true],
])('a payment of %s with the result %j is awaited: %s', async (timestamp, execution_info, is) => {
  const transaction = { Version1: { payload: { timestamp } } }
  const context = askedNode({ result: { transaction, execution_info } })
  expect(await casperApi.hasTransaction?.(context, 'hash')).toBe(is)
})

test.each([
  ['2025-12-31T23:29:00Z', 'TransactionExpired'],
  ['2025-12-31T23:31:00Z', 'NodeRefusal'],
])('a payment signed at %s is refused: %s', async (timestamp, name) => {
  const context = askedNode({ error: { code: -32016, message: 'Invalid transaction' } })
  const signed = JSON.stringify({ payload: { timestamp } })
  await expect(casperApi.broadcast(context, signed)).rejects.toMatchObject({ name })
})

/** Its latest block is the first one of 2026. */
function askedNode(answer: object): CoinApiContext {
  vi.stubGlobal('fetch', async (_url: string, init: RequestInit) => {
    const isStatus = String(init.body).includes('info_get_status')
    const block = { hash: '00', timestamp: '2026-01-01T00:00:00Z', height: 1 }
    const status = { chainspec_name: 'casper', last_added_block_info: block }
    return Response.json(isStatus ? { result: status } : answer)
  })
  const infra = {
    API_CASPER_NODE_ENDPOINT: 'https://node.example',
    API_CASPER_INDEXER: 'https://indexer.example',
  }
  return { ...createCoinApiContext('casper'), config: async () => ({ infra }) }
}

const CSPR = 10n ** 9n
const payment: Intent = {
  intentType: 'transaction',
  type: 'send',
  sender,
  recipient,
  amount: 3n * CSPR,
  asset: { type: 'native' },
}

test.each([
  [{}, {}, { amount: 'MayBlockAccount' }],
  [{ amount: 2n * CSPR }, { amount: 'InvalidMinimumAmount' }, {}],
  [{ amount: 6n * CSPR }, { amount: 'NotEnoughBalance' }, { amount: 'MayBlockAccount' }],
  [
    { recipient: sender.toUpperCase() },
    { recipient: 'InvalidAddressBecauseDestinationIsAlsoSource' },
    { amount: 'MayBlockAccount' },
  ],
  [
    { memo: { type: 'string', value: '18446744073709551615' } },
    { sender: 'CasperInvalidTransferId', transaction: 'CasperInvalidTransferId' },
    { amount: 'MayBlockAccount' },
  ],
])('%s of 5 CSPR', (changes, errors, warnings) => {
  const balances = [{ value: 5n * CSPR, asset: { type: 'native' } }]
  const customFees = { value: CSPR / 10n }
  const intent = { ...payment, ...changes }
  const status = validateIntent({} as CoinApiContext, intent, balances, { customFees })
  const readNames = (found: Record<string, Error>) =>
    Object.fromEntries(Object.entries(found).map(([field, { name }]) => [field, name]))
  expect([readNames(status.errors), readNames(status.warnings)]).toEqual([errors, warnings])
})

test('a fee says whether it follows from the chain’s rules', async () => {
  const refusal = { error: { code: -32601, message: 'Method not found' } }
  const usual = { value: 100_000_000n, parameters: { source: 'fallback', lane: 'native_mint' } }
  expect(await casperApi.estimateFees(askedNode(refusal), payment)).toEqual(usual)
  const rules = bytesToHex(utf8ToBytes('native_mint_lane = [0, 2_048, 1_024, 7_000]'))
  const context = askedNode({ result: { chainspec_bytes: { chainspec_bytes: rules } } })
  const known = { value: 7000n, parameters: { source: 'chainspec', lane: 'native_mint' } }
  expect(await casperApi.estimateFees(context, payment)).toEqual(known)
})

test('a node that tells of the future gets no payment that it could keep until then', async () => {
  vi.setSystemTime('2025-12-30T00:00:00Z')
  const crafting = casperApi.craftTransaction(askedNode({}), payment)
  await expect(crafting).rejects.toMatchObject({ name: 'ClocksDiffer' })
})

test('the history lists who paid whom, and what other calls cost', () => {
  const record: CasperDeploy = {
    deploy_hash: 'hash',
    block_hash: 'block',
    block_height: 7,
    timestamp: new Date(0),
    caller_public_key: sender,
    cost: 100n,
    args: {
      amount: { parsed: '500' },
      target: { parsed: casperAccountHash(sender) },
    },
  }
  expect(toChainOperations(record, sender)).toMatchObject([
    { type: 'OUT', value: 500n, tx: { fees: 100n } },
    { type: 'IN', value: 500n, recipients: [sender] },
  ])
  const call = { ...record, args: { amount: { parsed: '500' } } }
  expect(toChainOperations(call, sender)).toMatchObject([{ type: 'FEES', value: 0n }])
  expect(toChainOperations(call, ed25519Address)).toEqual([])
})

test('neither what no block has taken nor a contract’s own arguments stop the history', async () => {
  const settled = { block_hash: 'block', block_height: 7, cost: '100' }
  const common = { timestamp: '2026-01-01T00:00:00Z', caller_public_key: sender }
  const text = { parsed: 'some' }
  const data = [
    { ...common, deploy_hash: 'waits', block_hash: null, block_height: null, cost: null, args: {} },
    { ...common, ...settled, deploy_hash: 'text', args: { amount: text, target: text } },
    { ...common, ...settled, deploy_hash: 'list', args: { id: { parsed: [{ key: 1 }] } } },
  ]
  const context = askedNode({})
  vi.stubGlobal('fetch', async () => Response.json({ data, page_count: 1 }))
  const { items } = await casperApi.listOperations(context, sender, { minHeight: 7, order: 'desc' })
  expect(items.map(({ id }) => id)).toEqual(['text-FEES', 'list-FEES'])
})
