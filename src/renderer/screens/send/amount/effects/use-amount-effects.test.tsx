// @vitest-environment jsdom
import { act, cleanup, renderHook } from '@testing-library/react'
import { StrictMode, useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setEnv } from '#core/env/env.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { AmountEffect } from '#core/model/send-features.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { useAmountEffects } from './use-amount-effects.ts'

const run = vi.fn<AmountEffect['run']>()
registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    sendFeatures: { amountEffects: [{ run }] },
    loadMockBridge: async () => createMockBridge({ family: 'evm', fee: 1 }),
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])
setEnv('MOCK', 'seed')
afterEach(cleanup)

const account = makeTestAccount('0x1')
const parentAccount = undefined
const send = (amount: number): TransactionCommon => ({
  family: 'evm',
  recipient: '0x2',
  amount: new BigNumber(amount),
})

function open(amount: number) {
  const { result } = renderHook(
    () => {
      const [transaction, updateTransaction] = useState(() => send(amount))
      const { currency } = account
      const effects = useAmountEffects({
        account,
        parentAccount,
        transaction,
        currency,
        updateTransaction,
      })
      return { ...effects, transaction, updateTransaction }
    },
    { wrapper: StrictMode },
  )
  return result
}

it('completes each amount once, whichever answer comes last', async () => {
  const answers = new Map<number, () => void>()
  run.mockImplementation(
    ({ transaction: { amount } }) =>
      new Promise(resolve =>
        answers.set(amount.toNumber(), () => resolve({ memo: `for ${amount}` })),
      ),
  )
  const result = open(1)
  await act(async () => {})
  await act(async () => result.current.updateTransaction(send(2)))
  expect(result.current.loading).toBe(true)
  await act(async () => answers.get(2)?.())
  await act(async () => answers.get(1)?.())
  expect(result.current).toMatchObject({ loading: false, transaction: { memo: 'for 2' } })

  const calls = run.mock.calls.length
  // The bridge makes an equal transaction of it.
  await act(async () => result.current.updateTransaction(latest => ({ ...latest })))
  expect(run).toHaveBeenCalledTimes(calls)
})

it('leaves the transaction alone when it fails, until there is another amount', async () => {
  run.mockImplementation(async ({ transaction }) => {
    if (transaction.amount.eq(1)) throw new Error('offline')
    return undefined
  })
  const result = open(1)
  await act(async () => {})
  expect(result.current).toMatchObject({ loading: false, error: { message: 'offline' } })
  expect(result.current.transaction).toEqual(send(1))
  await act(async () => result.current.updateTransaction(send(2)))
  expect(result.current).toMatchObject({ loading: false, error: null })
})
