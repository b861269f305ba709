// @vitest-environment jsdom
import { act, renderHook, waitFor } from '@testing-library/react'
import { HttpResponse, http } from 'msw'
import { setupServer } from 'msw/node'
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import type { DomainState } from './domain-cache.ts'
import { DomainServiceProvider, useDomain } from './use-domain.tsx'

const SERVICE = 'https://names.test'
const ADDRESS = `0x${'ab'.repeat(20)}`
const LOOKALIKE = `0x${'cd'.repeat(20)}`

let requests = 0
const server = setupServer(
  http.get(`${SERVICE}/v1/names/ens/forward/:name`, ({ params }) => {
    requests++
    return params.name === 'alice.eth'
      ? HttpResponse.json({ address: ADDRESS })
      : new HttpResponse(null, { status: 404 })
  }),
  http.get(`${SERVICE}/v1/names/ens/reverse/:address`, ({ params }) =>
    HttpResponse.json({ domain: params.address === ADDRESS ? 'alice.eth' : 'аlice.eth' }),
  ),
)
beforeAll(() => {
  setEnv('NFT_METADATA_SERVICE', SERVICE)
  server.listen({ onUnhandledRequest: 'error' })
})
afterAll(() => server.close())
afterEach(() => void vi.useRealTimers())

async function resolve(text: string): Promise<DomainState> {
  const { result } = renderHook(() => useDomain(text), { wrapper: DomainServiceProvider })
  await waitFor(() => expect(result.current.status).toMatch(/loaded|error/))
  return result.current
}

it.each([
  ['Alice.eth', { resolutions: [{ address: ADDRESS, domain: 'alice.eth', type: 'forward' }] }],
  [
    ADDRESS.toUpperCase().replace('X', 'x'),
    { resolutions: [{ domain: 'alice.eth', type: 'reverse' }] },
  ],
  ['', { error: { name: 'DomainEmpty' } }],
  ['alice', { error: { name: 'UnsupportedDomainOrAddress' } }],
  ['al ice.eth', { error: { name: 'InvalidDomain' } }],
  ['bob.eth', { error: { message: 'No resolution found for bob.eth' } }],
  // The first letter is Cyrillic.
  [LOOKALIKE, { error: { name: 'NoResolution' } }],
])('resolves "%s"', async (text, expected) => {
  expect(await resolve(text)).toMatchObject(expected)
})

it('tells that the service is silent, and finds the name once it answers', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  let answer = () => {}
  server.use(
    http.get(
      `${SERVICE}/v1/names/ens/forward/:name`,
      () =>
        new Promise(resolve => (answer = () => resolve(HttpResponse.json({ address: ADDRESS })))),
    ),
  )
  const { result } = renderHook(() => useDomain('carol.eth'), { wrapper: DomainServiceProvider })
  await act(() => vi.advanceTimersByTimeAsync(10_000))
  expect(result.current).toMatchObject({ status: 'error', error: { name: 'NetworkDown' } })
  await act(async () => {
    answer()
    await vi.waitFor(() => expect(result.current.status).toBe('loaded'))
  })
  server.resetHandlers()
})

it('asks once for all that show a name, and again after a minute', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  requests = 0
  const { result } = renderHook(() => [useDomain('alice.eth'), useDomain('ALICE.eth')], {
    wrapper: DomainServiceProvider,
  })
  const settle = () => vi.waitFor(() => expect(result.current[0]?.status).toBe('loaded'))
  await act(async () => {
    vi.advanceTimersByTime(0)
    await settle()
  })
  expect(result.current[0]).toBe(result.current[1])
  await act(async () => void vi.advanceTimersByTime(59_000))
  expect(requests).toBe(1)
  await act(async () => void vi.advanceTimersByTime(1000))
  await vi.waitFor(() => expect(requests).toBe(2))
})
