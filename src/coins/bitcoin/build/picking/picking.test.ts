import * as fc from 'fast-check'
import { expect, test, vi } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { TalisoAPI4xx, TalisoAPI5xx } from '#core/network/network-errors.ts'
import type { Explorer } from '../../node/explorer.ts'
import { makeTestEngine, toTestId } from '../../testing/test-engine.ts'
import { addressAt } from '../../testing/test-wallet.ts'
import { UtxoPickingStrategy } from '../../transaction.ts'
import { buildTx } from '../build-transaction.ts'
import type { BuildRequest } from '../built-transaction.ts'
import { estimateTxVsize } from '../transaction-size.ts'
import { estimateAccountMaxSpendable } from './max-spendable.ts'
import { getPickingStrategy } from './picking-strategies.ts'

const { DEEP_OUTPUTS_FIRST, MERGE_OUTPUTS, OPTIMIZE_SIZE } = UtxoPickingStrategy
const DUST = 294

type Wish = { amount: number; rate?: number; strategy?: UtxoPickingStrategy }

const request = ({ amount, rate = 1, strategy = DEEP_OUTPUTS_FIRST }: Wish): BuildRequest => ({
  destAddress: addressAt(0, 9),
  amount: new BigNumber(amount),
  excludedUTXOs: [],
  changeAddress: { address: addressAt(1, 0), account: 1, index: 0 },
  utxoPickingStrategy: getPickingStrategy(strategy),
  feePerByte: new BigNumber(rate),
  sequence: 0,
})

const explorerOf = (getTxHex: Explorer['getTxHex']) => ({ getTxHex }) as Explorer
const explorer = explorerOf(async id => id)

const emptyAccount = makeTestEngine([])
const script = new Uint8Array(22)
const sizeOf = (inputs: number, outputs: number) => {
  const scripts = Array.from({ length: outputs }, () => ({ script }))
  return Math.ceil(estimateTxVsize(emptyAccount, inputs, scripts))
}

/** The fee of the best of all selections, with change only where it is worth something. */
function findLeastFee(values: number[], amount: number, rate: number): number {
  let least = Number.POSITIVE_INFINITY
  for (let choice = 1; choice < 2 ** values.length; choice++) {
    const taken = values.filter((_, index) => choice & (2 ** index))
    const rest = taken.reduce((sum, value) => sum + value, 0) - amount
    const feeWithChange = rate * sizeOf(taken.length, 2)
    if (rest < rate * sizeOf(taken.length, 1)) continue
    least = Math.min(least, rest > feeWithChange + DUST ? feeWithChange : rest)
  }
  return least
}

test('the smallest transaction costs hardly more than the best of all choices', async () => {
  const payments = fc.record({
    values: fc.array(fc.integer({ min: 1, max: 30_000 }), { minLength: 1, maxLength: 10 }),
    share: fc.double({ min: 0.01, max: 1, noNaN: true }),
    rate: fc.integer({ min: 1, max: 30 }),
  })
  await fc.assert(
    fc.asyncProperty(payments, async ({ values, share, rate }) => {
      const amount = Math.ceil(share * values.reduce((sum, value) => sum + value, 0))
      const engine = makeTestEngine(values.map(satoshis => ({ satoshis, height: 1 })))
      const wish = request({ amount, rate, strategy: OPTIMIZE_SIZE })
      const least = findLeastFee(values, amount, rate)
      if (least === Number.POSITIVE_INFINITY) {
        await expect(buildTx(engine, explorer, wish)).rejects.toThrow('NotEnoughBalance')
        return
      }
      const { fee } = await buildTx(engine, explorer, wish)
      expect(fee.toNumber()).toBeGreaterThanOrEqual(least)
      const changeCost = rate * (sizeOf(0, 1) - sizeOf(0, 0))
      expect(fee.toNumber() - least).toBeLessThanOrEqual(changeCost + DUST)
    }),
    { numRuns: 500 },
  )
})

test.each([
  ['oldest first', DEEP_OUTPUTS_FIRST],
  ['smallest first', MERGE_OUTPUTS],
  ['smallest transaction', OPTIMIZE_SIZE],
])('%s: the estimated maximum can be paid, and nothing more', async (_what, strategy) => {
  const coins = fc.record({
    satoshis: fc.integer({ min: 1, max: 9_000 }),
    height: fc.option(fc.integer({ min: 1, max: 9 }), { nil: undefined }),
  })
  await fc.assert(
    fc.asyncProperty(fc.array(coins, { minLength: 1 }), fc.nat(90), async (list, rate) => {
      const engine = makeTestEngine(list)
      const max = estimateAccountMaxSpendable(engine, request({ amount: 0, rate })).toNumber()
      const more = request({ amount: Math.max(max, 0) + 1, rate, strategy })
      await expect(buildTx(engine, explorer, more)).rejects.toThrow('NotEnoughBalance')
      const all = { ...request({ amount: 0, rate, strategy }), useAllAmount: true }
      if (max <= 0) {
        await expect(buildTx(engine, explorer, all)).rejects.toThrow('NotEnoughBalance')
        return
      }
      const exact = await buildTx(engine, explorer, request({ amount: max, rate, strategy }))
      expect(exact.outputs.map(({ value }) => value.toNumber())).toEqual([max])
      expect(await buildTx(engine, explorer, all)).toEqual(exact)
    }),
  )
})

const coins = [
  { satoshis: 40_000 },
  { satoshis: 20_000, height: 7 },
  { satoshis: 30_000, height: 5 },
  { satoshis: 10_000, height: 7 },
]

test.each([
  ['oldest first', DEEP_OUTPUTS_FIRST, [2, 1]],
  ['smallest first', MERGE_OUTPUTS, [3, 1, 2]],
  ['smallest transaction', OPTIMIZE_SIZE, [0]],
])('%s', async (_what, strategy, numbers) => {
  const wish = request({ amount: 39_000, strategy })
  const { inputs } = await buildTx(makeTestEngine(coins), explorer, wish)
  expect(inputs.map(({ output_hash }) => output_hash)).toEqual(numbers.map(toTestId))
})

test('too little change goes to the fee', async () => {
  const engine = makeTestEngine([{ satoshis: 10_000 }])
  const feeWithChange = sizeOf(1, 2)
  const build = (change: number) =>
    buildTx(engine, explorer, request({ amount: 10_000 - feeWithChange - change }))
  expect((await build(DUST)).outputs).toHaveLength(1)
  const { outputs, fee } = await build(DUST + 1)
  expect(outputs[1]).toMatchObject({ address: addressAt(1, 0), isChange: true })
  expect([outputs[1]?.value.toNumber(), fee.toNumber()]).toEqual([DUST + 1, feeWithChange])
})

test('it asks only for what it spends, and picks again without what the explorer lacks', async () => {
  const getTxHex = vi.fn(async (id: string) => {
    if (id === toTestId(2)) throw new TalisoAPI4xx('', { status: 404 })
    return id
  })
  const wish = request({ amount: 25_000 })
  const { inputs } = await buildTx(makeTestEngine(coins), explorerOf(getTxHex), wish)
  expect(inputs.map(({ txHex }) => txHex)).toEqual([1, 3].map(toTestId))
  expect(getTxHex.mock.calls.map(([id]) => id)).toEqual([2, 1, 3].map(toTestId))
})

test('an explorer that fails is no lack of money', async () => {
  const failing = explorerOf(() => Promise.reject(new TalisoAPI5xx('', { status: 503 })))
  const payment = buildTx(makeTestEngine(coins), failing, request({ amount: 25_000 }))
  await expect(payment).rejects.toMatchObject({ name: 'TalisoAPI5xx' })
})

test('a payment takes no more coins than the network does, and says what they can pay', async () => {
  const small = Array.from({ length: 1600 }, () => ({ satoshis: 1_000, height: 1 }))
  const engine = makeTestEngine([...small, { satoshis: 5_000_000, height: 2 }])
  const getTxHex = vi.fn(async (id: string) => id)
  const build = (wish: Partial<BuildRequest>) =>
    buildTx(engine, explorerOf(getTxHex), { ...request({ amount: 1_450_000 }), ...wish })
  expect((await build({})).inputs).toHaveLength(1)

  getTxHex.mockClear()
  const refusal = await build({ useAllAmount: true }).catch(error => error)
  expect(refusal).toMatchObject({ name: 'TooManyCoins' })
  expect(getTxHex).not.toHaveBeenCalled()
  const amount = new BigNumber(Number.parseFloat(refusal.mostAtOnce)).shiftedBy(8)
  const { inputs, outputs } = await build({ amount })
  expect(sizeOf(inputs.length, outputs.length)).toBeLessThanOrEqual(100_000)
  await expect(build({ amount: amount.plus(1) })).rejects.toMatchObject({ name: 'TooManyCoins' })
})
