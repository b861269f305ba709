import fc from 'fast-check'
import { expect, it } from 'vitest'
import { parseJsonLines, writeJsonLines } from './json-lines.ts'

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
      expect(parseJsonLines(Buffer.from(json))).toEqual(value)
    }),
  )
  expect(writeJsonLines(undefined, longLists)).toBeUndefined()
})

it('parses a long list when somebody asks for it', () => {
  const json = '{"name":"Rent","operations":\n[damaged]\n,"index":1}'
  const account = parseJsonLines(Buffer.from(json)) as Record<string, unknown>
  expect(account).toMatchObject({ name: 'Rent', index: 1 })
  expect(() => account.operations).toThrow(SyntaxError)
})
