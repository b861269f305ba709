import { expect, test } from 'vitest'
import { describeRequest, previewTransactionRequest } from './requests.ts'

test('a transaction can be previewed, and a long description goes in parts', () => {
  const [preview] = previewTransactionRequest("44'/501'", Uint8Array.of(7, 8), 'ata').apdus
  const data = [1, 2, 0x80, 0, 0, 44, 0x80, 0, 1, 0xf5, 7, 8]
  expect(preview).toEqual({ ins: 0x08, p1: 1, p2: 0x08, data: Uint8Array.from(data) })

  const parts = describeRequest(new Uint8Array(300)).apdus
  expect(parts.map(({ ins, p2, data }) => [ins, p2, data?.length])).toEqual([
    [0x21, 2, 255],
    [0x21, 1, 45],
  ])
})
