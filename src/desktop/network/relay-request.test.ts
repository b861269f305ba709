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

test('names the origin that the wallet chose in place of its own', async () => {
  const headers = { Origin: 'https://wallet.invalid', 'X-Relay-Origin': 'http://localhost:3000' }
  const event = { request: { url: 'https://service.test/', method: 'GET', headers } }
  const send = vi.fn(async (_request: Request) => new Response(''))
  await relayRequest(event as unknown as PausedRequest, send)
  expect([...(send.mock.lastCall?.[0].headers ?? [])]).toEqual([
    ['origin', 'http://localhost:3000'],
  ])
})
