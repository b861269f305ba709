import fc from 'fast-check'
import { expect, test } from 'vitest'
import { parseKeyPath, withValueAt } from '#core/config/key-path.ts'
import { findChangedParts } from './changed-parts.ts'

const name = fc.constantFrom('data', 'operations', 'a.b', 'version')
const { list } = fc.letrec(tie => ({
  value: fc.oneof({ depthSize: 'small' }, fc.nat(3), tie('list'), tie('record')),
  record: fc.dictionary(name, tie('value'), { maxKeys: 3 }),
  list: fc.array(tie('value'), { maxLength: 4 }),
}))

test('the changes make the new list of the old one', () => {
  fc.assert(
    fc.property(list, list, (before, now) => {
      const stored = findChangedParts('list', before, now).reduce<unknown>(
        (root, { keyPath, value }) => withValueAt(root, parseKeyPath(keyPath) ?? [], value),
        { list: before },
      )
      expect(stored).toEqual({ list: now })
    }),
    { numRuns: 1000 },
  )
})
