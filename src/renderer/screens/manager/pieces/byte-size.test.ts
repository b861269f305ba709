import { expect, test } from 'vitest'
import { formatByteSize } from './byte-size.tsx'

test.each([
  [0, 4096, undefined],
  [1000, 4096, '4 kbUnit'],
  [5000, 4096, '8 kbUnit'],
  [1_500_000, 4096, '1.44 mbUnit'],
  [300, 512, '0.5 kbUnit'],
  [1024, 1024, '1 kbUnit'],
  [1_048_576, 1024, '1.00 mbUnit'],
])('%i bytes in blocks of %i: %s', (value, blockSize, expected) => {
  const formatted = formatByteSize(value, blockSize)
  expect(formatted && `${formatted.size} ${formatted.unit}`).toBe(expected)
})
