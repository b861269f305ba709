import { expect, test } from 'vitest'
import { readOverridesFile } from './read-overrides-file.ts'

test('what fits is taken, and each of the others has its warning', () => {
  const file = JSON.parse(
    '{"zvwContacts":1,"__proto__":{"enabled":true},"releaseTour":{"enabled":true}}',
  )
  expect(readOverridesFile(file)).toEqual({
    overrides: { releaseTour: { enabled: true } },
    warnings: [
      'Ignored invalid value for "zvwContacts"',
      'Ignored unknown feature flag "__proto__"',
    ],
  })
})

test.each([[[]], [null], ['{}']])('%j is no file of overrides', value => {
  expect(() => readOverridesFile(value)).toThrow('expected a JSON object')
})
