import { expect, test } from 'vitest'
import { describeShort, describeWhole } from './envelope-row.tsx'

const envelope = (payload: string) => ({ seq: 1, kind: 'debug', id: 'i', payload, origin: 'o' })

test('a long message is cut, and a huge one left out', () => {
  const line = (length: number) =>
    describeShort(envelope('x'.repeat(length - '#1 debug i ""'.length)))
  expect(line(50)).toHaveLength(50)
  expect(line(51)).toBe(`${line(50).slice(0, -1)}x…`)
  expect(describeWhole(envelope('x'.repeat(498)))).toContain('xxx')
  expect(describeWhole(envelope('x'.repeat(499)))).toContain(
    '"payload": "Output too big to display"',
  )
})
