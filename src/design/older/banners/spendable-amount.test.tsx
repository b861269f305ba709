// @vitest-environment jsdom
import { act, cleanup, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { generateMockAccount } from '#core/mock-bridge/mock-accounts.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { SceneSurroundings } from '../../gallery/scene-surroundings.tsx'
import { supplyFakeHost } from '../kit/fake-host.ts'
import { SpendableAmount, type SpendableAmountProps } from './spendable-amount.tsx'

const estimateMaxSpendable = vi.fn<AccountBridge['estimateMaxSpendable']>()
const loadSetup = async () => ({ accountBridge: { estimateMaxSpendable }, currencyBridge: {} })
registerCoinModules([
  { family: 'bitcoin', currencyIds: ['bitcoin'], loadSetup },
  { family: 'evm', currencyIds: ['ethereum'], loadSetup },
] as unknown as CoinModuleDescriptor[])

const makeAccount = (id: string) =>
  generateMockAccount('test', { currency: getCryptoCurrencyById(id), operationsSize: 0 })
const bitcoin = await makeAccount('bitcoin')
const ethereum = await makeAccount('ethereum')

const pay = (amount: number) => ({ amount: new BigNumber(amount) }) as TransactionCommon

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  estimateMaxSpendable.mockReset()
  supplyFakeHost()
})

const wait = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))

function show(props: SpendableAmountProps) {
  const draw = (props: SpendableAmountProps) => (
    <SceneSurroundings scheme="light">
      <SpendableAmount {...props} />
    </SceneSurroundings>
  )
  const { container, rerender } = render(draw(props))
  return { read: () => container.textContent, change: (next: typeof props) => rerender(draw(next)) }
}

test('no estimate outlives its account, neither shown nor on its way', async () => {
  estimateMaxSpendable.mockResolvedValueOnce(new BigNumber(150_000_000))
  const { read, change } = show({ account: bitcoin, transaction: pay(1) })
  await wait(0)
  expect(read()).toBe('1.5\u00a0BTC')

  let answerLate = (_: BigNumber) => {}
  estimateMaxSpendable.mockReturnValueOnce(new Promise(resolve => (answerLate = resolve)))
  change({ account: bitcoin, transaction: pay(2) })
  await wait(500)
  expect(read()).toBe('1.5\u00a0BTC')

  estimateMaxSpendable.mockRejectedValueOnce(new Error('the node is down'))
  change({ account: ethereum, transaction: pay(3) })
  answerLate(new BigNumber(1))
  await wait(0)
  expect(estimateMaxSpendable).toHaveBeenLastCalledWith({ account: ethereum, transaction: pay(3) })
  expect(read()).toBe('-')

  estimateMaxSpendable.mockResolvedValue(new BigNumber(1e18))
  await wait(2000)
  expect(read()).toBe('1\u00a0ETH')
})

test('a transaction counts once it stays the same for half a second', async () => {
  estimateMaxSpendable.mockResolvedValue(new BigNumber(0))
  const { read, change } = show({ account: bitcoin, transaction: pay(0) })
  for (const amount of [1, 2, 3]) {
    await wait(300)
    change({ account: bitcoin, transaction: pay(amount) })
  }
  await wait(499)
  expect(estimateMaxSpendable).toHaveBeenCalledTimes(1)
  await wait(1)
  expect(estimateMaxSpendable).toHaveBeenCalledTimes(2)
  expect(read()).toBe('0\u00a0BTC')
})

test('discreet mode hides it', async () => {
  supplyFakeHost({ useDiscreetMode: () => true })
  estimateMaxSpendable.mockResolvedValue(new BigNumber(150_000_000))
  const { read } = show({ account: bitcoin })
  await wait(0)
  expect(read()).toBe('***\u00a0BTC')
})
