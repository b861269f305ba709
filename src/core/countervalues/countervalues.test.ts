import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Currency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { TalisoAPI4xx, TalisoAPI5xx } from '#core/network/network-errors.ts'
import { countervaluesRates, receiveRates } from './countervalues.ts'
import { countervaluesHttpClient } from './countervalues-api.ts'
import { type CountervaluesState, calculate, countervaluePairId } from './rates.ts'
import { fetchLatestRates, fetchMissingHistory } from './refresh-rates.ts'

const HOUR = 3_600_000
const bitcoin = getCryptoCurrencyById('bitcoin')
const dollar = findFiatCurrency('USD') as Currency
const pair = { from: bitcoin, to: dollar }
const pairId = countervaluePairId(pair)

/** Its price is the number of hours since 1970, so that every answer is known. */
function answer(granularity: 'daily' | 'hourly', start: string, end: string) {
  const [step, toTime] =
    granularity === 'daily'
      ? [24 * HOUR, (day: string) => Date.parse(day)]
      : [HOUR, (hour: string) => Date.parse(`${hour}:00Z`)]
  const rates: Record<string, number> = {}
  for (let time = toTime(start); time <= toTime(end); time += step)
    rates[new Date(time).toISOString().slice(0, start.length)] = time / HOUR
  return rates
}

type Span = { start: string; end: string }
const history = vi.spyOn(countervaluesHttpClient, 'fetchHistoricalRates')

beforeEach(() => {
  vi.useFakeTimers({ now: Date.parse('2024-05-10T12:30Z'), toFake: ['Date'] })
  history.mockReset()
  history.mockImplementation(async (granularity, { start, end }) => answer(granularity, start, end))
})
afterEach(() => void vi.useRealTimers())

async function refresh(state: CountervaluesState, startDate: string): Promise<CountervaluesState> {
  const tracked = [{ ...pair, startDate: new Date(startDate) }]
  const { update } = await fetchMissingHistory(tracked, state)
  return countervaluesRates.reducer(state, receiveRates(update))
}

const askedSpans = () =>
  history.mock.calls.map(([granularity, { start, end }]) => `${granularity} ${start} ${end}`)

test('asks only for the days and hours that it lacks', async () => {
  let state = await refresh({}, '2024-01-01')
  expect(askedSpans()).toEqual([
    'daily 2024-01-01 2024-05-10',
    'hourly 2024-05-02T12 2024-05-10T12',
  ])

  history.mockClear()
  state = await refresh(state, '2024-02-01')
  expect(askedSpans()).toEqual([])

  vi.setSystemTime(Date.parse('2024-05-10T14:00Z'))
  state = await refresh(state, '2024-01-01')
  expect(askedSpans()).toEqual(['hourly 2024-05-10T12 2024-05-10T14'])

  vi.setSystemTime(Date.parse('2024-06-01T00:10Z'))
  state = await refresh(state, '2024-01-01')
  expect(state[pairId]?.history).toEqual((await refresh({}, '2024-01-01'))[pairId]?.history)

  history.mockClear()
  await refresh(state, '2023-12-01')
  expect(askedSpans()[0]).toBe('daily 2023-12-01 2024-06-01')
})

test('a wrong price of the past goes within a week after the service has put it right', async () => {
  const rates = (wrong: boolean) => async (granularity: 'daily' | 'hourly', span: Span) => ({
    ...answer(granularity, span.start, span.end),
    ...(wrong && granularity === 'daily' && { '2024-03-01': 1e12 }),
  })
  history.mockImplementation(rates(true))
  let state = await refresh({}, '2024-01-01')
  history.mockImplementation(rates(false))
  const priceThen = () => state[pairId]?.history?.daily['2024-03-01']
  vi.setSystemTime(Date.parse('2024-05-11T12:30Z'))
  state = await refresh(state, '2024-01-01')
  expect(priceThen()).toBe(1e12)
  vi.setSystemTime(Date.parse('2024-05-17T12:30Z'))
  state = await refresh(state, '2024-01-01')
  expect(priceThen()).toBe(Date.parse('2024-03-01') / HOUR)
})

test('misses no day after the clock was ahead', async () => {
  vi.setSystemTime(Date.parse('2025-05-10T12:30Z'))
  history.mockResolvedValue({ '2024-05-10': 1 }) // the service has no more
  const state = await refresh({}, '2024-05-10')
  history.mockClear()
  vi.setSystemTime(Date.parse('2024-05-12T12:30Z'))
  await refresh(state, '2024-05-10')
  expect(askedSpans()[0]).toBe('daily 2024-05-10 2024-05-12')
})

test('asks again after a failure, but not for a pair that the service does not know', async () => {
  history.mockRejectedValue(new TalisoAPI5xx('down', { status: 503 }))
  const failed = await refresh({}, '2024-05-01')
  expect(failed).toEqual({})

  history.mockRejectedValue(new TalisoAPI4xx('unknown', { status: 404 }))
  const unknown = await refresh(failed, '2024-05-01')
  history.mockClear()
  await refresh(unknown, '2024-05-01')
  expect(history).not.toHaveBeenCalled()
})

test('drops a price that the service no longer gives', async () => {
  const spot = vi.spyOn(countervaluesHttpClient, 'fetchSpotPrices')
  const tracked = [{ ...pair, startDate: new Date() }]
  spot.mockResolvedValue({ bitcoin: 43_000 })
  const priced = countervaluesRates.reducer({}, receiveRates(await fetchLatestRates(tracked)))
  expect(calculate(priced, { ...pair, value: 1e8 })).toBe(4_300_000)
  spot.mockResolvedValue({})
  const dropped = countervaluesRates.reducer(priced, receiveRates(await fetchLatestRates(tracked)))
  expect(calculate(dropped, { ...pair, value: 1e8 })).toBeUndefined()
})

const gaps: CountervaluesState = {
  [pairId]: {
    latest: { price: 50, time: Date.parse('2024-05-10T12:00Z') },
    history: {
      daily: { '2024-04-01': 10, '2024-04-03': 20, '2024-05-10': 30 },
      hourly: { '2024-05-10T11': 40 },
      askedFrom: '2024-04-01',
      askedTo: '2024-05-10T11',
    },
  },
}

test.each([
  ['before the first price', '2024-03-31T23:59Z', undefined],
  ['on a day', '2024-04-01T00:00Z', 10],
  ['on a day without a price', '2024-04-02T08:00Z', 10],
  ['long after the last price', '2024-04-20T00:00Z', undefined],
  ['before the first hour', '2024-05-10T10:59Z', 30],
  ['within an hour', '2024-05-10T11:59Z', 40],
  ['since the last refresh', '2024-05-10T12:10Z', 50],
  ['now', undefined, 50],
])('the price %s', (_title, date, price) => {
  const value = calculate(gaps, { ...pair, value: 1e8, date: date ? new Date(date) : undefined })
  expect(value).toBe(price && price * 100)
})

test('a currency is worth itself', () => {
  expect(calculate({}, { from: dollar, to: dollar, value: 7 })).toBe(7)
})
