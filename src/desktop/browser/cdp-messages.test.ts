import { EventEmitter } from 'node:events'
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
  readMessages(output, receive, vi.fn())
  await new Promise(resolve => output.on('end', resolve))
  expect(receive.mock.calls.flat()).toEqual(messages)
})

test('a message that cannot be read, or handled, does not take the next ones with it', () => {
  const onFault = vi.fn()
  const unreadable = Buffer.concat(encodeMessage({ id: 1 })).fill(0x1b, 7)
  const received: unknown[] = []
  const output = new EventEmitter()
  readMessages(
    output as Readable,
    message => {
      received.push(message)
      if (received.length === 1) throw new Error('the listener fails')
    },
    onFault,
  )
  const [good] = messages
  output.emit('data', Buffer.concat([unreadable, ...encodeMessage({ id: 2 })]))
  output.emit('data', Buffer.concat(encodeMessage(good as object)))
  expect(received).toEqual([{ id: 2 }, good])
  expect(onFault).toHaveBeenCalledTimes(2)
})
