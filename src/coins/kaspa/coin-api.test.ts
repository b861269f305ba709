import { beforeEach, expect, test, vi } from 'vitest'
import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { createKaspaChain, type KaspaChain } from '#sandbox/families/kaspa/chain.ts'
import { addressFromScriptPublicKey } from './address.ts'
import { createLocalKaspaApi } from './coin-api.ts'
import { getKaspaOperations } from './history/operations.ts'
import { fetchBalances } from './node/indexer.ts'
import { lockOf, serveTestIndexer, signInputs } from './testing/test-account.ts'

const api = createLocalKaspaApi()
const logger = vi.fn()
const context = { currencyId: 'kaspa', logger, config: async () => ({}) } satisfies CoinApiContext
const sender = addressFromScriptPublicKey(lockOf(0, 0))
const recipient = addressFromScriptPublicKey(`aa20${'33'.repeat(32)}87`)
const native = { type: 'native' }
const intent = {
  ...({ intentType: 'transaction', type: 'send', sender, recipient, asset: native } as const),
  amount: 700_000_000n,
}

let chain: KaspaChain
serveTestIndexer(() => chain)
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: 1_000_000 })
  chain = createKaspaChain()
  for (const amount of [500_000_000n, 400_000_000n]) chain.mint(lockOf(0, 0), amount)
})

test('crafts, combines and broadcasts what the chain accepts', async () => {
  const crafted = await api.craftTransaction(context, { ...intent, feesStrategy: 'slow' })
  const signatures = signInputs(JSON.parse(crafted.transaction))
  const signed = await api.combine(context, crafted.transaction, [JSON.stringify(signatures)])
  const hash = await api.broadcast(context, signed)
  expect(await api.findBroadcast?.(context, signed)).toBe(hash)
  chain.close()

  const { items } = await api.listOperations(context, sender, { minHeight: 0 })
  const fees = BigInt(String(crafted.details?.fee))
  // The change comes back.
  expect(items[0]).toMatchObject({ type: 'OUT', value: intent.amount, tx: { hash, fees } })
  const left = { value: 200_000_000n - fees, asset: native }
  expect(await api.getBalance(context, sender)).toEqual([left])
  const { height } = await api.lastBlock(context)
  expect((await api.getBlock(context, height)).transactions).toMatchObject([{ hash }])
})

test.each([
  [{}, 1n, 'custom fee is below the minimum'],
  [{}, 300_000_000n, 'custom fee exceeds the amount available'],
  [{}, 199_999_000n, 'custom fee creates a dust change output'],
  [{ recipient: 'kaspa:qq' }, undefined, 'invalid recipient address'],
  [{ sender: recipient }, undefined, 'no spendable UTXOs'],
])('does not craft %o with a fee of %s', async (fields, value, message) => {
  const options = value ? { customFees: { value } } : {}
  await expect(api.craftTransaction(context, { ...intent, ...fields }, options)).rejects.toThrow(
    `kaspa: ${message}`,
  )
})

test.each([
  [['a', 'b'], 'combine expects exactly 1 packed signature string, got 2'],
  [['{}'], 'combine signature must be a JSON-encoded string array'],
  [['["00"]'], 'combine expected 2 per-input signature(s), got 1'],
])('does not combine %j', async (signatures, message) => {
  const { transaction } = await api.craftTransaction(context, intent)
  expect(() => api.combine(context, transaction, signatures)).toThrow(`kaspa: ${message}`)
})

test('walks the history page by page, down to the wanted height', async () => {
  for (const amount of [1n, 2n, 3n]) {
    vi.advanceTimersByTime(1000)
    vi.setSystemTime(Date.now() + 1000)
    chain.mint(lockOf(0, 0), amount)
  }
  const read = async (minHeight: number) => {
    const values: bigint[] = []
    let cursor: string | undefined
    do {
      const options = { minHeight, limit: 1, ...(cursor && { cursor }) }
      const page = await api.listOperations(context, sender, options)
      values.push(...page.items.map(({ value }) => value))
      cursor = page.next
    } while (cursor)
    return values
  }
  expect(await read(4)).toEqual([3n, 2n])
  expect(await read(0)).toEqual([3n, 2n, 1n, 400_000_000n, 500_000_000n])
})

test('a payment to a script without an address does not end the history', async () => {
  const outputs = [{ script_public_key_address: null, amount: 5 }]
  const times = { accepting_block_blue_score: 4, block_time: 9 }
  const record = { ...times, transaction_id: 'a', block_hash: null, inputs: null, outputs }
  const fetch = vi.spyOn(globalThis, 'fetch').mockResolvedValue(Response.json([record]))
  const [operation] = await getKaspaOperations([sender], 'account')
  expect(operation).toMatchObject({ recipients: [], blockHash: '' })
  fetch.mockRestore()
})

test.each([
  ['all', [5, 0], [5, 0]],
  ['only those with money', [5], [5, undefined]],
  ['not all of them', [0], undefined],
  ['one without an amount', [5, null], undefined],
])('an indexer lists %s of two addresses', async (_what, listed, expected) => {
  const answer = listed.map((balance, index) => ({ address: `${index}`, balance }))
  const fetch = vi.spyOn(globalThis, 'fetch').mockResolvedValue(Response.json(answer))
  const found = await fetchBalances(['0', '1']).catch(() => undefined)
  expect(found && ['0', '1'].map(address => found.get(address))).toEqual(expected)
  fetch.mockRestore()
})

test('gives up a history without an end', async () => {
  let before = 1e6
  const answer = async () => {
    const headers = { 'X-Next-Page-Before': String(--before), 'Content-Type': 'application/json' }
    return new Response(
      JSON.stringify([{ transaction_id: 'a', is_accepted: false, block_time: before }]),
      { headers },
    )
  }
  const fetch = vi.spyOn(globalThis, 'fetch').mockImplementation(answer)
  await expect(api.listOperations(context, sender, { minHeight: 1 })).rejects.toThrow('1000 pages')
  await expect(getKaspaOperations([sender], 'account')).rejects.toThrow('1000 pages')
  const path = encodeURIComponent(sender)
  expect(fetch.mock.calls.filter(([url]) => String(url).includes(path))).toHaveLength(2000)
  fetch.mockRestore()
})

test.each([
  ['an amount that leaves the fee', { amount: 90n }, 10n, {}],
  ['an amount that leaves less', { amount: 91n }, 10n, { amount: 'NotEnoughBalance' }],
  ['nothing', { amount: 0n }, 0n, { amount: 'AmountRequired' }],
  ['all, which is less than the fee', { useAllAmount: true }, 101n, { amount: 'NotEnoughBalance' }],
  ['to nobody', { amount: 90n, recipient: '' }, 0n, { recipient: 'RecipientRequired' }],
])('checks an intent of %s', async (_what, fields, value, expected) => {
  const balances: Balance[] = [{ value: 150n, locked: 50n, asset: native }]
  const options = { customFees: { value } }
  const status = await api.validateIntent(context, { ...intent, ...fields }, balances, options)
  const names = Object.entries(status.errors).map(([field, { name }]) => [field, name])
  expect(Object.fromEntries(names)).toEqual(expected)
})
