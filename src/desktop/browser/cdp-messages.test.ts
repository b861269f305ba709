import { Readable } from 'node:stream'
import { expect, test, vi } from 'vitest'
import { encodeMessage, readMessages } from './cdp-messages.ts'

const messages = [
  { id: 1, params: { title: 'Zoë 😀', list: [true, null, [], {}], left: -1920, scale: 1.5 } },
  { id: 70_000, method: 'x'.repeat(300), time: 1.8e12 },
]

test.each([1, 7, 50, 10_000])('messages come whole from pieces of %i bytes', async size => {
  const bytes = Buffer.concat(messages.flatMap(encodeMessage))
  const pieces = Array.from({ length: Math.ceil(bytes.length / size) }, (_, index) =>
    bytes.subarray(index * size, (index + 1) * size),
  )
  const receive = vi.fn()
  const output = Readable.from(pieces)
  readMessages(output, receive)
  await new Promise(resolve => output.on('end', resolve))
  expect(receive.mock.calls.flat()).toEqual(messages)
})
