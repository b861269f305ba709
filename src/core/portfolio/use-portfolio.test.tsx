// @vitest-environment jsdom
import { configureStore } from '@reduxjs/toolkit'
import { act, cleanup, renderHook } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { countervaluesRates, receiveRates } from '#core/countervalues/countervalues.ts'
import { countervaluePairId } from '#core/countervalues/rates.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import type { Account } from '#core/model/account.ts'
import { usePortfolio, useThrottledPortfolio } from './use-portfolio.ts'

const dollar = findFiatCurrency('USD') as Currency
const holding = (ether: number) =>
  makeTestAccount('0xab', { balance: new BigNumber(ether).shiftedBy(18) })

function renderWithRates(useIt: typeof usePortfolio) {
  const store = configureStore({ reducer: { countervalues: countervaluesRates.reducer } })
  const pairId = countervaluePairId({ from: holding(0).currency, to: dollar })
  store.dispatch(receiveRates({ [pairId]: { latest: { price: 10, time: Date.now() } } }))
  return renderHook(
    ({ accounts }: { accounts: Account[] }) => useIt({ accounts, range: 'day', to: dollar }),
    {
      initialProps: { accounts: [holding(1)] },
      wrapper: ({ children }) => <Provider store={store}>{children}</Provider>,
    },
  )
}

beforeEach(() => void vi.useFakeTimers({ now: Date.parse('2024-05-10T12:00:30Z') }))
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

test('an unchanged history stays the same object', () => {
  const { result, rerender } = renderWithRates(usePortfolio)
  const before = result.current
  rerender({ accounts: [holding(1)] })
  expect(result.current.balanceHistory).toBe(before.balanceHistory)
  expect(result.current.availableAccounts).not.toEqual([])
  rerender({ accounts: [holding(2)] })
  expect(result.current.balanceHistory.at(-1)?.value).toBe(2000)
})

test('the throttled portfolio follows a burst of changes once, and does not miss the last', () => {
  const { result, rerender } = renderWithRates(useThrottledPortfolio)
  const value = () => result.current.balanceHistory.at(-1)?.value
  rerender({ accounts: [holding(2)] })
  act(() => void vi.advanceTimersByTime(1))
  expect(value()).toBe(2000)
  for (const ether of [3, 4, 5]) {
    rerender({ accounts: [holding(ether)] })
    act(() => void vi.advanceTimersByTime(1000))
    expect(value()).toBe(2000)
  }
  act(() => void vi.advanceTimersByTime(2000))
  expect(value()).toBe(5000)

  vi.setSystemTime(Date.now() - 2 * 3_600_000)
  rerender({ accounts: [holding(6)] })
  act(() => void vi.advanceTimersByTime(5000))
  expect(value()).toBe(6000)
})
