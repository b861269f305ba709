import { expect, test, vi } from 'vitest'
import { type PausedRequest, relayRequest } from './relay-request.ts'

test('gives up an answer that never ends', async () => {
  const chunk = new Uint8Array(16 * 1024 * 1024)
  const cancel = vi.fn()
  const endless = new ReadableStream({ pull: stream => stream.enqueue(chunk), cancel })
  const event = { request: { url: 'https://explorer.test/', method: 'GET', headers: {} } }
  await expect(
    relayRequest(event as PausedRequest, async () => new Response(endless)),
  ).rejects.toThrow(RangeError)
  expect(cancel).toHaveBeenCalled()
})

test('takes no more memory for a hundred such answers than for a few', async () => {
  const chunk = new Uint8Array(4 * 1024 * 1024)
  let chunks = 0
  const pull = (stream: ReadableStreamDefaultController) => {
    chunks++
    stream.enqueue(chunk)
  }
  const event = { request: { url: 'https://explorer.test/', method: 'GET', headers: {} } }
  const ask = () =>
    relayRequest(event as PausedRequest, async () => new Response(new ReadableStream({ pull })))
  const outcomes = await Promise.allSettled(Array.from({ length: 100 }, ask))
  expect(outcomes.filter(({ status }) => status === 'fulfilled')).toEqual([])
  expect(chunks).toBeLessThan(500) // 100 of 32 MB would be more than 800
})

test('names the origin that the wallet chose in place of its own', async () => {
  const headers = { Origin: 'https://wallet.invalid', 'X-Relay-Origin': 'http://localhost:3000' }
  const event = { request: { url: 'https://service.test/', method: 'GET', headers } }
  const send = vi.fn(async (_request: Request) => new Response(''))
  await relayRequest(event as unknown as PausedRequest, send)
  expect([...(send.mock.lastCall?.[0].headers ?? [])]).toEqual([
    ['origin', 'http://localhost:3000'],
  ])
})

test('carries a cookie that the page can neither read nor set', async () => {
  const headers = { 'X-Relay-Cookie': 'route=7' }
  const event = { request: { url: 'https://service.test/', method: 'GET', headers } }
  const send = vi.fn(
    async (_request: Request) =>
      new Response('', { headers: { 'Set-Cookie': 'route=8; HttpOnly' } }),
  )
  const { responseHeaders } = await relayRequest(event as unknown as PausedRequest, send)
  expect([...(send.mock.lastCall?.[0].headers ?? [])]).toEqual([['cookie', 'route=7']])
  expect(responseHeaders).toContainEqual({ name: 'x-relay-cookie', value: 'route=8; HttpOnly' })
})
