import { createAsyncCache } from '#core/async/async-cache.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { getEnv } from '#core/env/env.ts'
import { findOnService } from '#core/network/network-errors.ts'
import type { RatesUpdate } from './countervalues.ts'
import { countervaluesHttpClient } from './countervalues-api.ts'
import {
  type CountervaluesState,
  countervalueId,
  countervaluePairId,
  type RateHistory,
} from './rates.ts'
import type { TrackedPair } from './tracked-pairs.ts'

const HOUR = 3_600_000
const DAY = 24 * HOUR
/** A week's chart has one point an hour. */
const HOURLY_SPAN = 8 * DAY
/** A price that was wrong once, and was put right by the service, would otherwise stay for ever. */
const WHOLE_EVERY = 7 * DAY
/** Keeps the address of a request well below what servers take. */
const IDS_PER_REQUEST = 50
const REQUESTS_AT_ONCE = 6

/** The newest prices of all pairs, with few requests. */
export async function fetchLatestRates(pairs: TrackedPair[]): Promise<RatesUpdate> {
  const updates = await mapWithConcurrencyLimit(
    REQUESTS_AT_ONCE,
    inBatches(pairs),
    async (batch): Promise<RatesUpdate> => {
      const [first] = batch
      if (!first) return {}
      const froms = batch.map(({ from }) => countervalueId(from))
      const prices = await countervaluesHttpClient.fetchSpotPrices(froms, countervalueId(first.to))
      const time = Date.now()
      return Object.fromEntries(
        batch.map(pair => {
          const price = prices[countervalueId(pair.from)]
          return [
            countervaluePairId(pair),
            { latest: price === undefined ? null : { price, time } },
          ]
        }),
      )
    },
  )
  return Object.assign({}, ...updates)
}

/** The days and hours that `known` lacks. A pair that fails is asked for again the next time. */
export async function fetchMissingHistory(
  pairs: TrackedPair[],
  known: CountervaluesState,
): Promise<{ update: RatesUpdate; failure?: unknown }> {
  // Without the list all pairs are asked for: it only saves requests.
  const supported = new Set(await fetchSupported().catch(() => []))
  const update: RatesUpdate = {}
  let failure: unknown
  await mapWithConcurrencyLimit(REQUESTS_AT_ONCE, pairs, async pair => {
    const pairId = countervaluePairId(pair)
    const isPriced = !supported.size || supported.has(countervalueId(pair.from))
    if (!isPriced || pair.from.type === 'FiatCurrency') return
    try {
      const history = await extendHistory(pair, known[pairId]?.history, Date.now())
      if (history) update[pairId] = { history }
    } catch (error) {
      failure = error
    }
  })
  return { update, failure }
}

const fetchSupported = createAsyncCache(
  () => countervaluesHttpClient.fetchSupportedCryptos(),
  () => getEnv('TALISO_COUNTERVALUES_API'),
  { ttl: DAY },
)

async function extendHistory(
  pair: TrackedPair,
  stored: RateHistory | undefined,
  now: number,
): Promise<RateHistory | undefined> {
  const [today, thisHour] = [dayOf(now), hourOf(now)]
  const askedFrom = dayOf(pair.startDate.getTime())
  const oldestHour = hourOf(now - HOURLY_SPAN)
  // An account can turn out to be older than the history: then everything is fetched again.
  const isFresh = Date.parse(stored?.wholeOn ?? '') > now - WHOLE_EVERY
  // Nobody knows what came in between when the clock was ahead.
  const isPast = !!stored && stored.askedTo <= thisHour
  const known = isPast && stored.askedFrom <= askedFrom && isFresh ? stored : undefined
  if (known?.askedTo === thisHour) return undefined

  const names = { from: countervalueId(pair.from), to: countervalueId(pair.to) }
  const lastDay = known?.askedTo.slice(0, today.length)
  const lastHour = latestOf(known?.askedTo ?? oldestHour, oldestHour, `${askedFrom}T00`)
  const [daily, hourly] = await Promise.all([
    lastDay === today
      ? {}
      : fetchRates('daily', { ...names, start: lastDay ?? askedFrom, end: today }),
    fetchRates('hourly', { ...names, start: lastHour, end: thisHour }),
  ])
  const recent = Object.entries(known?.hourly ?? {}).filter(([hour]) => hour >= oldestHour)
  return {
    daily: { ...known?.daily, ...daily },
    hourly: { ...Object.fromEntries(recent), ...hourly },
    askedFrom: known?.askedFrom ?? askedFrom,
    askedTo: thisHour,
    wholeOn: known?.wholeOn ?? today,
  }
}

type FetchRates = typeof countervaluesHttpClient.fetchHistoricalRates

/** A pair that the service does not know has an empty history, and is not asked for every minute. */
const fetchRates: FetchRates = async (granularity, query) => {
  const rates = countervaluesHttpClient.fetchHistoricalRates(granularity, query)
  return (await findOnService(rates)) ?? {}
}

const dayOf = (time: number) => new Date(time).toISOString().slice(0, '2024-05-31'.length)
const hourOf = (time: number) => new Date(time).toISOString().slice(0, '2024-05-31T13'.length)
const latestOf = (...moments: string[]) => moments.sort().at(-1) as string

function inBatches(pairs: TrackedPair[]): TrackedPair[][] {
  const batches: TrackedPair[][] = []
  for (const pair of pairs) {
    const to = countervalueId(pair.to)
    const open = batches.findLast(([first]) => first && countervalueId(first.to) === to)
    if (open && open.length < IDS_PER_REQUEST) open.push(pair)
    else batches.push([pair])
  }
  return batches
}
