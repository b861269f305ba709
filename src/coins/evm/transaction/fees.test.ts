import { Transaction } from 'ethers'
import { expect, test, vi } from 'vitest'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import type { EvmIntent } from '../intent.ts'
import { getTestConfig, openTestAccount, serveTestChains } from '../testing/test-chains.ts'
import { craftEvmTransaction } from './craft-transaction.ts'
import { estimateEvmFees, type FeeParameters } from './estimate-fees.ts'

serveTestChains()
const GWEI = 10n ** 9n
const COIN = 10n ** 18n
const stranger = '0x000000000000000000000000000000000000dEaD'
const dollar = '0xA0b86991c6218b36c1d19D4a2e9Eb0cE3606eB48'

const contextOf = (currencyId: string, changes?: object) => ({
  config: async () => getTestConfig(currencyId, changes),
  logger: () => undefined,
})

async function makeIntent(currencyId: string, changes: Partial<EvmIntent>): Promise<EvmIntent> {
  const { address: sender } = await openTestAccount(currencyId, COIN)
  const asset = { type: 'native' }
  const common = { intentType: 'transaction' as const, type: 'send-eip1559', amount: COIN / 2n }
  return { ...common, sender, recipient: stranger, asset, ...changes }
}
const token = { type: 'erc20', assetReference: dollar }
const medium: FeeParameters = { feesStrategy: 'medium' }

test('the tracker gives three speeds; the chosen one is paid', async () => {
  const intent = await makeIntent('ethereum', { sequence: 4n })
  const context = contextOf('ethereum')
  const { value, parameters } = await estimateEvmFees(context, intent, {
    customFeesParameters: medium,
  })
  const base = (await findChain('ethereum')).getBaseFee()
  const tip = (GWEI * 3n) / 2n
  const cap = (base * 16n) / 10n + tip
  expect(parameters).toMatchObject({ type: 2, maxFeePerGas: cap, maxPriorityFeePerGas: tip })
  expect(parameters?.gasOptions?.fast.maxPriorityFeePerGas).toBe(2n * GWEI)
  expect(value).toBe(cap * 21_000n)

  const { transaction } = await craftEvmTransaction(context, intent, {
    customFees: { value, parameters },
  })
  expect(Transaction.from(transaction)).toMatchObject({
    type: 2,
    chainId: 1n,
    nonce: 4,
    to: stranger,
    value: COIN / 2n,
    gasLimit: 21_000n,
    maxFeePerGas: cap,
    maxPriorityFeePerGas: tip,
  })
})

test('while the tracker gives no answer, the node tells a price', async () => {
  const intent = await makeIntent('ethereum', {})
  const served = fetch
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) =>
    url.includes('gastracker') ? Response.json({}, { status: 404 }) : served(url, init),
  )
  const { value, parameters } = await estimateEvmFees(contextOf('ethereum'), intent, {
    customFeesParameters: medium,
  })
  vi.stubGlobal('fetch', served)
  expect(parameters?.maxFeePerGas).toBeGreaterThan((await findChain('ethereum')).getBaseFee())
  expect(value).toBe((parameters?.maxFeePerGas ?? 0n) * 21_000n)
})

test.each([
  ['with a gas price of their own', { feesStrategy: 'custom', gasPrice: 5n } as const, 5n],
  ['on a chain that is told so', medium, undefined],
])('older transactions are made for people %s', async (_who, parameters, price) => {
  const intent = await makeIntent('ethereum', {})
  const context = contextOf('ethereum', { forceLegacyTransactions: !price })
  const estimated = await estimateEvmFees(context, intent, { customFeesParameters: parameters })
  // Also to compare a price of one's own with.
  expect(estimated.parameters).toHaveProperty('gasOptions.fast')
  const { transaction } = await craftEvmTransaction(context, intent, { customFees: estimated })
  const { type, gasPrice, maxFeePerGas } = Transaction.from(transaction)
  expect({ type, maxFeePerGas }).toEqual({ type: 0, maxFeePerGas: null })
  expect(gasPrice).toBe(price ?? (await findChain('ethereum')).getBaseFee() + (GWEI * 3n) / 2n)
})

test('nothing that the sender cannot pay is estimated, and nothing is sent with a guess', async () => {
  const gasOf = async (changes: Partial<EvmIntent>, context = contextOf('ethereum')) =>
    (
      await estimateEvmFees(context, await makeIntent('ethereum', changes), {
        customFeesParameters: medium,
      })
    ).parameters?.gasLimit
  // The status will say that the balance does not suffice.
  expect(await gasOf({ amount: 2n * COIN })).toBe(21_000n)
  expect(await gasOf({ asset: token, amount: 1n })).toBe(31_500n)
  // Nor do all tokens move nothing, as long as no amount has been entered.
  const strict = { type: 'erc20', assetReference: '0xcA11bde05977b3631167028862bE2a173976CA11' }
  expect(await gasOf({ asset: strict, amount: 0n })).toBe(31_500n)
  expect(await gasOf({ recipient: stranger.slice(2) })).toBe(21_000n)

  const data = { type: 'buffer' as const, value: new Uint8Array([1, 2, 3, 4]) }
  const failing = { recipient: dollar, amount: 0n, data }
  // A call may need more in its block than now.
  expect(await gasOf({ data })).toBeGreaterThan(31_500n)
  const unavailable = { name: 'GasEstimateUnavailableError' }
  await expect(gasOf(failing)).rejects.toMatchObject(unavailable)
  const withoutNode = contextOf('ethereum', { node: { uri: '' } })
  expect(await gasOf({}, withoutNode)).toBe(21_000n)
  await expect(gasOf({ ...failing, recipient: stranger }, withoutNode)).rejects.toMatchObject(
    unavailable,
  )
  expect(await gasOf({ recipient: '0x12' })).toBeUndefined()

  // Nobody has refused it while the node is away.
  const served = fetch
  vi.stubGlobal('fetch', async (url: string, init?: RequestInit) =>
    url.includes('/evm-node/') ? new Response(null, { status: 503 }) : served(url, init),
  )
  await expect(gasOf({})).rejects.toMatchObject({ name: 'TalisoAPI5xx' })
  vi.stubGlobal('fetch', served)
})

test('a rollup also charges for the data, with a margin when everything is sent', async () => {
  const context = contextOf('base')
  const intent = await makeIntent('base', {})
  const { parameters } = await estimateEvmFees(context, intent, { customFeesParameters: medium })
  const all = await estimateEvmFees(
    context,
    { ...intent, useAllAmount: true },
    { customFeesParameters: medium },
  )
  const fee = parameters?.additionalFees ?? 0n
  // A gwei for each byte of a payment; the oracle reckons with another signature.
  expect(fee).toBeGreaterThan(110n * GWEI)
  expect(fee).toBeLessThan(190n * GWEI)
  expect(all.parameters?.additionalFees).toBe((fee * 3n + 1n) / 2n)
})

test('a token is sent by its contract, a stake goes to that of the chain', async () => {
  const customFees = { value: 1n, parameters: { gasLimit: 1n, type: 0, gasPrice: 1n } }
  const craft = async (currencyId: string, changes: Partial<EvmIntent>) => {
    const intent = await makeIntent(currencyId, changes)
    const crafted = await craftEvmTransaction(contextOf(currencyId), intent, { customFees })
    return Transaction.from(crafted.transaction)
  }
  const data = `0xa9059cbb${'dead'.padStart(64, '0')}${'ff'.padStart(64, '0')}`
  const sent = await craft('ethereum', { asset: token, amount: 255n })
  expect(sent).toMatchObject({ to: dollar, value: 0n, data })

  const staking = { intentType: 'staking' as const, mode: 'delegate', valId: '1' }
  expect(await craft('monad', { ...staking, recipient: '', amount: 3n })).toMatchObject({
    to: '0x0000000000000000000000000000000000001000',
    value: 3n,
  })
})
