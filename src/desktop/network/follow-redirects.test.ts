import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { fetchFromElsewhere } from './follow-redirects.ts'

/** Sends each request on to where its address says, and tells at the end how it came. */
const server = createServer(async (request, response) => {
  const { searchParams } = new URL(request.url ?? '', 'http://host')
  const { method, headers } = request
  const body = await text(request)
  const to = searchParams.get('to')
  if (to) return response.writeHead(Number(searchParams.get('status')), { location: to }).end()
  response.end([method, headers.authorization, body].join(' '))
})
let here: string
let port: number

beforeAll(async () => {
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  port = (server.address() as AddressInfo).port
  here = `http://127.0.0.1:${port}`
})
afterAll(() => void server.close())
afterEach(() => void vi.restoreAllMocks())

const post = (path: string, origin = here) =>
  new Request(origin + path, {
    method: 'POST',
    body: 'payment',
    headers: { authorization: 'key' },
  })

test.each([
  [307, '/end', 'POST key payment'],
  [308, '/end', 'POST key payment'],
  [302, '/end', 'GET key '],
  [303, '/end', 'GET key '],
  // Another origin gets no key.
  [307, 'http://localhost:PORT/end', 'POST  payment'],
])('a redirect with status %i to %s is followed', async (status, to, expected) => {
  const target = encodeURIComponent(to.replace('PORT', String(port)))
  const response = await fetchFromElsewhere(post(`/?status=${status}&to=${target}`))
  expect(await response.text()).toBe(expected)
})

test('a service elsewhere does not lead a request to this machine', async () => {
  const send = vi.spyOn(globalThis, 'fetch')
  for (const target of [here, `http://localhost:${port}`, `http://[::ffff:127.0.0.1]:${port}`]) {
    send.mockResolvedValueOnce(new Response(null, { status: 307, headers: { location: target } }))
    await expect(fetchFromElsewhere(post('/', 'http://192.0.2.1'))).rejects.toThrow('this machine')
  }
  expect(send).toHaveBeenCalledTimes(3)
})
