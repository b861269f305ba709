import { expect, it } from 'vitest'
import { stableStringify } from './stable-json.ts'

it('writes equal data as equal text', () => {
  const text = stableStringify({ b: [{ y: 1, x: undefined }, 2], a: { d: new Date(0), c: null } })
  expect(text).toBe('{"a":{"c":null,"d":"1970-01-01T00:00:00.000Z"},"b":[{"y":1},2]}')
})
