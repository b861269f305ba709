// @vitest-environment jsdom
import { configureStore } from '@reduxjs/toolkit'
import { act, cleanup, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { afterEach, expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { countervaluesRates } from './countervalues.ts'
import { countervaluesHttpClient } from './countervalues-api.ts'
import { createRatesPoller } from './rates-poller.ts'
import { dollarPair } from './tracked-pairs.ts'
import {
  CountervaluesProvider,
  useCalculate,
  useCountervaluesPolling,
} from './use-countervalues.tsx'

afterEach(cleanup)

test('who has no price service misses nothing', async () => {
  const report = vi.fn()
  const readPairs = () => dollarPair(findFiatCurrency('EUR') as Currency)
  await createRatesPoller({ readPairs, readRates: () => ({}), receive: () => {}, report })()
  expect(report).toHaveBeenLastCalledWith({ pending: false, error: undefined })
})

test('fetches a new currency at once, and soon again what has failed', async () => {
  const euro = findFiatCurrency('EUR') as Currency
  const asked: string[][] = []
  let answerFirst = () => {}
  vi.spyOn(countervaluesHttpClient, 'fetchSupportedCryptos').mockResolvedValue([])
  const fetchHistory = vi.spyOn(countervaluesHttpClient, 'fetchHistoricalRates')
  fetchHistory.mockResolvedValue({})
  const fetchPrices = vi.spyOn(countervaluesHttpClient, 'fetchSpotPrices')
  fetchPrices.mockImplementation(async froms => {
    asked.push(froms)
    if (asked.length === 1) await new Promise<void>(resolve => (answerFirst = resolve))
    return Object.fromEntries(froms.map(from => [from, 2]))
  })

  const store = configureStore({ reducer: { countervalues: countervaluesRates.reducer } })
  let accounts = [makeTestAccount('0xab')]
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <CountervaluesProvider accounts={accounts} to={euro} refreshRate={60_000}>
        {children}
      </CountervaluesProvider>
    </Provider>
  )
  const bitcoin = getCryptoCurrencyById('bitcoin')
  const { result, rerender } = renderHook(
    () => ({
      polling: useCountervaluesPolling(),
      value: useCalculate({ from: bitcoin, to: euro, value: 1e8 }),
    }),
    { wrapper },
  )
  await waitFor(() => expect(asked).toEqual([['ethereum', 'USD']]))
  expect(result.current.polling.pending).toBe(true)

  const added = makeTestAccount('xpub', { currency: bitcoin, creationDate: new Date() })
  accounts = [...accounts, added]
  rerender()
  answerFirst()
  await waitFor(() => expect(result.current.value).toBe(200))
  await waitFor(() => expect(result.current.polling.pending).toBe(false))
  expect(asked).toEqual([
    ['ethereum', 'USD'],
    ['ethereum', 'bitcoin', 'USD'],
  ])

  // The account turns out to be older: its payments are worth what they were on their day.
  accounts = [...accounts.slice(0, 1), { ...added, creationDate: new Date('2024-05-31') }]
  rerender()
  const older = expect.objectContaining({ from: 'bitcoin', start: '2024-05-31' })
  await waitFor(() => expect(fetchHistory).toHaveBeenCalledWith('daily', older))

  act(() => result.current.polling.wipe())
  expect(result.current.value).toBeUndefined()

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true })
  fetchPrices.mockRejectedValueOnce(new TypeError('no answer'))
  await act(() => result.current.polling.poll())
  expect(result.current.polling.error).toBeDefined()
  act(() => void vi.advanceTimersByTime(10_000))
  await waitFor(() => expect(result.current.value).toBe(200))
  vi.useRealTimers()
})
