import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { delay } from '#core/async/retry.ts'
import { waitOnScreen } from './busy-services.ts'
import { network, setNetworkConfig } from './network.ts'
import { tryPausedServices } from './service-pauses.ts'

let answer = (): Response => new Response('', { status: 503 })
const fetch = vi.fn(async (_url: string) => {
  await delay(20)
  return answer()
})
let count = 0
let url = ''

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetch)
  setNetworkConfig({ pausesServices: true })
  fetch.mockClear()
  answer = () => new Response('', { status: 503 })
  url = `https://explorer.test/blockchain/v4/${count++}`
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const ask = (method = 'GET') =>
  network({ url: `${url}/blocks`, method }).then(
    ({ status }) => status,
    error => error.status ?? error.name,
  )
const askFor = async (method?: string) => {
  const asking = ask(method)
  await vi.advanceTimersByTimeAsync(2000)
  return asking
}

/** Without what other tests have left running. */
const countAsked = () => fetch.mock.calls.filter(([one]) => one.startsWith(url)).length

test('a dead explorer is left in peace by twenty accounts, whatever their method', async () => {
  let isOver = false
  const accounts = Array.from({ length: 20 }, async (_, index) => {
    while (!isOver) {
      await Promise.all([ask('GET'), ask(index % 2 ? 'POST' : 'GET')])
      await delay(1000)
    }
  })
  await vi.advanceTimersByTimeAsync(60_000)
  isOver = true
  await vi.advanceTimersByTimeAsync(10_000)
  await Promise.all(accounts)
  expect(countAsked()).toBeLessThan(60)

  // Another chain of the host goes on, and the dead one is asked again within five minutes.
  const dead = url
  url = 'https://explorer.test/blockchain/v4/other'
  expect(await askFor('POST')).toBe(503)
  expect(countAsked()).toBe(1)
  url = dead
  await vi.advanceTimersByTimeAsync(300_000)
  answer = () => new Response('[]')
  expect(await askFor()).toBe(200)
})

test('what fails once is no outage', async () => {
  let tries = 0
  answer = () => new Response('', { status: ++tries % 3 === 0 ? 200 : 502 })
  expect(await askFor()).toBe(200)
  expect(await askFor()).toBe(200)
})

test.each([
  [{ code: 1, message: 'Account not found', retriable: true }],
  [[{ kind: 'temporary', id: 'proto.contract.balance_too_low' }]],
])('a service that refuses with status 500 is there: %j', async body => {
  answer = () => Response.json(body, { status: 500 })
  for (let question = 0; question < 6; question++) await askFor('POST')
  expect(countAsked()).toBe(6)
})

test('waits as long as the service wants, unless the user is waiting', async () => {
  answer = () => new Response('', { status: 429, headers: { 'Retry-After': '3600' } })
  await askFor()
  answer = () => new Response('[]')
  expect(await askFor('POST')).toBe(429)
  expect(countAsked()).toBe(1)

  answer = () => new Response('', { status: 503 })
  tryPausedServices()
  // One asks for all, and the others get its answer.
  const answers = Promise.all([ask('POST'), ask('POST'), ask('POST')])
  await vi.advanceTimersByTimeAsync(100)
  expect(await answers).toEqual([503, 503, 503])
  expect(countAsked()).toBe(2)

  answer = () => new Response('[]')
  tryPausedServices()
  expect(await askFor('POST')).toBe(200)
  expect(await askFor('POST')).toBe(200)
})

test('whoever has a limit keeps to it while another finds out whether the service is back', async () => {
  for (let failures = 0; failures < 3; failures++) await askFor('POST')
  await vi.advanceTimersByTimeAsync(2000)
  fetch.mockImplementationOnce(() => new Promise(() => undefined))
  void ask('POST')
  const signing = new AbortController()
  const asking = network({ url, signal: signing.signal }).catch(({ name }) => name)
  signing.abort()
  expect(await asking).toBe('AbortError')
  tryPausedServices()
})

test('a clock that is set back does not make a pause longer', async () => {
  for (let failures = 0; failures < 4; failures++) await askFor('POST')
  answer = () => new Response('')
  vi.setSystemTime(Date.now() - 2 * 3_600_000)
  expect(await askFor('POST')).toBe(200)
})

test('a hundred questions at once reach a service that takes fifteen a second', async () => {
  const taken = new Map<number, number>()
  answer = () => {
    const second = Math.floor(Date.now() / 1000)
    const count = (taken.get(second) ?? 0) + 1
    taken.set(second, count)
    return new Response('', { status: count > 15 ? 429 : 200 })
  }
  const answers = Promise.all(Array.from({ length: 100 }, () => ask()))
  await vi.advanceTimersByTimeAsync(30_000)
  expect(await answers).toEqual(Array(100).fill(200))
})

test('a service that counts by the minute is heard, unless a screen waits', async () => {
  const askBusy = async () => {
    url = `https://explorer.test/blockchain/v4/${count++}`
    const busy = new Response('', { status: 429, headers: { 'Retry-After': '60' } })
    fetch.mockImplementationOnce(async () => busy)
    answer = () => new Response()
    const asking = ask()
    await vi.advanceTimersByTimeAsync(63_000)
    return asking
  }
  expect(await askBusy()).toBe(200)
  expect(await waitOnScreen(askBusy)).toBe(429)
})

test('whoever asks a service that answers little waits for minutes, unless a screen has to tell', async () => {
  let latest = 0
  answer = () => {
    if (Date.now() < latest + 1000)
      return Response.json({ message: 'API rate limit exceeded' }, { status: 403 })
    latest = Date.now()
    return new Response()
  }
  const waiting = Array.from({ length: 100 }, () => ask())
  await vi.advanceTimersByTimeAsync(200_000)
  expect(new Set(await Promise.all(waiting))).toEqual(new Set([200]))

  // It answers others, but not this one.
  fetch.mockImplementation(
    async one => new Response('', { status: one.endsWith('fee') ? 429 : 200 }),
  )
  const others = setInterval(ask, 1000)
  const askForFee = () => network({ url: `${url}/fee` }).catch(({ name }) => name)
  const latestWord = vi.fn()
  void askForFee().then(latestWord)
  await vi.advanceTimersByTimeAsync(200_000)
  expect(latestWord).not.toHaveBeenCalled()
  const fee = waitOnScreen(askForFee)
  await vi.advanceTimersByTimeAsync(20_000)
  // What has queued for minutes need not fail for a screen that has only come.
  expect(latestWord).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(13_000)
  expect(await fee).toBe('ExplorerRateLimitError')
  clearInterval(others)
})
