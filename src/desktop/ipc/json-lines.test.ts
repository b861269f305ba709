import fc from 'fast-check'
import { expect, it } from 'vitest'
import { writeJsonLines } from './json-lines.ts'

const longLists = new Set(['operations'])

it('is the same value for every parser', () => {
  const account = fc.record({
    name: fc.oneof(fc.string(), fc.constant('\n')),
    operations: fc.array(fc.record({ id: fc.string(), extra: fc.jsonValue() })),
    data: fc.jsonValue(),
  })
  fc.assert(
    fc.property(fc.array(account), accounts => {
      const value = JSON.parse(JSON.stringify(accounts))
      const json = writeJsonLines(accounts, longLists) ?? ''
      expect(JSON.parse(json)).toEqual(value)
    }),
  )
  expect(writeJsonLines(undefined, longLists)).toBeUndefined()
})
