// @vitest-environment jsdom
import { configureStore } from '@reduxjs/toolkit'
import { cleanup, render } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { countervaluesRates } from '#core/countervalues/countervalues.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { SceneSurroundings } from '../../gallery/scene-surroundings.tsx'
import { supplyFakeHost } from '../../older/kit/fake-host.ts'
import { CounterValue, type CounterValueProps } from './counter-value.tsx'

afterEach(cleanup)

const history = {
  daily: { '2024-05-31': 50_000 },
  hourly: {},
  askedFrom: '2024-05-31',
  askedTo: '2024-05-31',
}
const store = configureStore({
  reducer: { countervalues: countervaluesRates.reducer },
  preloadedState: {
    countervalues: { 'USD bitcoin': { latest: { price: 60_000, time: Date.now() }, history } },
  },
})

const currency = getCryptoCurrencyById('bitcoin')
const half = new BigNumber(50_000_000)

test.each<[string, Partial<CounterValueProps>, string]>([
  ['the latest rate', {}, '$30,000.00'],
  ['the rate of its day', { date: new Date('2024-05-31T12:00Z') }, '$25,000.00'],
  ['a value that is given', { counterValue: 1234 }, '$12.34'],
  ['no value that is 0', { counterValue: new BigNumber(0) }, '$30,000.00'],
  ['nothing invented without a rate', { currency: getCryptoCurrencyById('dogecoin') }, '-'],
])('an amount shows with %s', (_, props, text) => {
  supplyFakeHost()
  const { container } = render(
    <Provider store={store}>
      <SceneSurroundings scheme="light">
        <CounterValue currency={currency} value={half} {...props} />
      </SceneSurroundings>
    </Provider>,
  )
  expect(container.textContent).toBe(text)
})
