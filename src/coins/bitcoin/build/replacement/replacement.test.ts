import * as fc from 'fast-check'
import { describe, expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { createChain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { getChainRules } from '#sandbox/families/bitcoin/chain/chain-rules.ts'
import { cryptoFactory } from '../../address/currency-codec.ts'
import { getNewAddress } from '../../engine/xpub-engine.ts'
import { syncXpub } from '../../engine/xpub-sync.ts'
import { createExplorer } from '../../node/explorer.ts'
import { signBuiltTransaction } from '../../testing/sign-built-transaction.ts'
import { makeTestEngine } from '../../testing/test-engine.ts'
import { serveTestExplorer } from '../../testing/test-explorer.ts'
import { addressAt } from '../../testing/test-wallet.ts'
import { UtxoPickingStrategy } from '../../transaction.ts'
import { buildTx } from '../build-transaction.ts'
import type { BuildRequest, BuiltOutput } from '../built-transaction.ts'
import { getPickingStrategy } from '../picking/picking-strategies.ts'
import { enforceRbfAbsoluteFeeIncrease } from './fee-increase.ts'
import { computeReplacementFloor } from './replacement-floor.ts'
import { fetchSpendingTransaction } from './spending-transaction.ts'

const outside = 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kv8f3t4'
const DUST = 294

let chain = createChain(getChainRules('bitcoin'))
serveTestExplorer(() => chain)

const payment = fc.record({
  coins: fc.array(fc.integer({ min: 1_000, max: 20_000 }), { minLength: 1, maxLength: 4 }),
  share: fc.double({ min: 0, max: 1, noNaN: true }),
  rate: fc.integer({ min: 1, max: 20 }),
  newRate: fc.integer({ min: 1, max: 40 }),
  isCancelled: fc.boolean(),
})

test('nodes take every payment that is built, and every replacement', async () => {
  await fc.assert(
    fc.asyncProperty(payment, async ({ coins, share, rate, newRate, isCancelled }) => {
      chain = createChain(getChainRules('bitcoin'))
      for (const amount of coins) chain.pay([{ address: addressAt(0, 0), amount: BigInt(amount) }])
      const baseUrl = 'http://explorer.test/blockchain/v4/bitcoin'
      const explorer = createExplorer({ baseUrl, batchSize: 100 })
      const engine = await syncXpub(makeTestEngine([]), explorer, 2)
      const send = async (request: BuildRequest) => {
        const transaction = await buildTx(engine, explorer, request).catch(error => {
          if (isErrorNamed(error, 'NotEnoughBalance', 'RbfBuildError')) return undefined
          throw error
        })
        return transaction && chain.broadcast(signBuiltTransaction(transaction))
      }

      const total = coins.reduce((sum, coin) => sum + coin, 0)
      const changeAddress = await getNewAddress(engine, 1)
      const request: BuildRequest = {
        destAddress: outside,
        amount: new BigNumber(DUST + Math.ceil(total * share)),
        changeAddress,
        excludedUTXOs: [],
        sequence: 0,
        feePerByte: new BigNumber(rate),
        utxoPickingStrategy: getPickingStrategy(UtxoPickingStrategy.OPTIMIZE_SIZE),
      }
      const id = await send(request)
      if (!id) return
      const replacement = await send({
        ...request,
        replaced: { id, bumpRatio: 0 },
        feePerByte: new BigNumber(newRate),
        ...(isCancelled && { destAddress: changeAddress.address }),
      })
      if (!replacement) return
      const { fee, virtualSize } = await fetchSpendingTransaction(explorer, replacement)
      expect(fee).toBeGreaterThanOrEqual(newRate * virtualSize)
    }),
    { numRuns: 60 },
  )
})

test.each([
  ['a whole fee rate', { fee: 1_000, virtualSize: 200 }, [5, 1_200, 6]],
  ['a fee rate that is rounded up', { fee: 1_001, virtualSize: 200 }, [6, 1_400, 7]],
])('the floor above %s', (_what, replaced, floor) => {
  const { oldFeeRate, leastFee, leastFeeRate } = computeReplacementFloor(replaced, 1)
  expect([oldFeeRate, leastFee, leastFeeRate]).toEqual(floor)
})

describe('a replacement whose fee lacks 300 satoshis', () => {
  const crypto = cryptoFactory('bitcoin')
  const makeOutput = (value: number, address: string, isChange = false) => ({
    value: new BigNumber(value),
    address,
    isChange,
    script: crypto.toOutputScript(address),
  })
  const [own, payee] = [addressAt(1, 0), makeOutput(5_000, outside)]
  const increaseFee = (outputs: BuiltOutput[]) =>
    enforceRbfAbsoluteFeeIncrease(outputs, { increase: 100, required: 400, crypto })

  test.each([
    ['takes them from the change', [payee, makeOutput(10_000, own, true)], [5_000, 9_700]],
    ['takes change that would be too small', [payee, makeOutput(500, own, true)], [5_000]],
    ['takes them from what a cancelled payment gives back', [makeOutput(900, own, true)], [600]],
  ])('%s', (_what, outputs, values) => {
    expect(increaseFee(outputs).map(({ value }) => value.toNumber())).toEqual(values)
  })

  test.each([
    ['the change is smaller', [payee, makeOutput(299, own, true)], 'only 299 sats come back'],
    ['nothing else would be paid', [makeOutput(500, own, true)], 'only 500 sats come back'],
    ['nothing comes back', [payee], 'there is no change output to reduce'],
  ])('cannot be built when %s', (_what, outputs, message) => {
    expect(() => increaseFee(outputs)).toThrow(message)
  })
})
