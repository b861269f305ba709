import { expect, test } from 'vitest'
import { ExplorerRateLimitError, NetworkDown, TalisoAPI4xx } from './network-errors.ts'
import { NotThereYet, readRecords } from './read-records.ts'

const fail = (error: Error) => (record: number) => {
  if (record === 2) throw error
  return [record, record]
}
const read = (error: Error, records = [1, 2, 3]) => readRecords('test', records, fail(error), 2)

test('an odd record is left out, and an outage is none', async () => {
  expect(await read(new TypeError('not an object'))).toEqual([1, 1, 3, 3])
  expect(await read(new TalisoAPI4xx('no such block', { status: 404 }))).toEqual([1, 1, 3, 3])
  const outages = [
    new NetworkDown(),
    new ExplorerRateLimitError(),
    new TalisoAPI4xx('access denied', { status: 403 }),
    new NotThereYet(),
    new DOMException('aborted', 'AbortError'),
  ]
  for (const outage of outages) await expect(read(outage)).rejects.toBe(outage)
})

test('a service that writes in another form has not said that there is nothing', async () => {
  const odd = new Error('odd')
  expect(await read(odd, Array(9).fill(2))).toEqual([])
  await expect(read(odd, Array(10).fill(2))).rejects.toBe(odd)
})
