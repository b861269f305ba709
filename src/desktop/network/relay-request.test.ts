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
