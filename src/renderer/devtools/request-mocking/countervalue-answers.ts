import { countervaluesPaths } from '#core/countervalues/countervalues-protocol.ts'
import type { Answer, Answers } from './find-answer.ts'

export const BITCOIN_PRICE = 43000
const ETHER = 2761.27

/** In US dollars. */
const prices: Record<string, number> = {
  bitcoin: BITCOIN_PRICE,
  'ethereum/erc20/usd__coin': 0.9999,
  'ethereum/erc20/usd_tether__erc20_': 0.9996,
  ethereum: ETHER,
  arbitrum: ETHER,
  scroll: ETHER,
  base: ETHER,
  solana: 140.5,
  bsc: 605.8,
  ripple: 0.55,
  tron: 0.11,
  dogecoin: 0.08,
  hedera: 0.07,
}
const priceOf = (currency: string) => (Object.hasOwn(prices, currency) && prices[currency]) || 1

const HOUR = 3_600_000

/** One price for the whole time. */
const history =
  (step: number): Answer =>
  ({ url }) => {
    const { from = '', to = '', start = '', end = '' } = readQuery(url)
    if (!from || !isDollar(to)) return notFound(`${from} to ${to}`)
    const rates: Record<string, number> = {}
    for (let time = parseMoment(start); time <= parseMoment(end); time += step)
      rates[new Date(time).toISOString().slice(0, start.length)] = priceOf(from)
    return { from, to, start, end, rates }
  }

export const countervalueAnswers: Answers = [
  [`GET ${countervaluesPaths.dailyRates}`, history(24 * HOUR)],
  [`GET ${countervaluesPaths.hourlyRates}`, history(HOUR)],
  [`GET ${countervaluesPaths.supportedCryptos}`, () => []],
  [
    `GET ${countervaluesPaths.spotPrices}`,
    ({ url }) => {
      const { to = '', froms = '' } = readQuery(url)
      if (!isDollar(to)) return notFound(`${froms} to ${to}`)
      return Object.fromEntries(froms.split(',').map(from => [from, priceOf(from)]))
    },
  ],
]

const isDollar = (ticker: string) => ticker.toUpperCase() === 'USD'
const readQuery = (url: string): Record<string, string | undefined> =>
  Object.fromEntries(new URL(url).searchParams)

function notFound(pair: string): Response {
  console.warn(`No made-up price of ${pair}: add it to the table`)
  return new Response('Not Found', { status: 404 })
}

/** A day, or a day with its hour, in UTC. */
const parseMoment = (text: string) =>
  Date.parse(text.length > '2024-05-31'.length ? `${text}:00Z` : text)
