import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import fc from 'fast-check'
import { expect, test } from 'vitest'
import { ByteReader } from './byte-reader.ts'
import { ByteWriter } from './byte-writer.ts'
import { encodeVarint, getVarint } from './varint.ts'
import { zcashBranchIdForHeight } from './zcash-upgrades.ts'

test.each([
  [252, 'fc'],
  [253, 'fdfd00'],
  [65535, 'fdffff'],
  [65536, 'fe00000100'],
  [4294967295, 'feffffffff'],
])('%d is written as %s', (value, hex) => {
  expect(bytesToHex(encodeVarint(value))).toBe(hex)
  expect(getVarint(hexToBytes(`00${hex}`), 1)).toEqual({ value, size: hex.length / 2 })
})

test('numbers are read as they were written', () => {
  const uint32 = fc.integer({ min: 0, max: 0xffffffff })
  fc.assert(
    fc.property(fc.maxSafeNat(), uint32, fc.integer(), fc.uint8Array(), (large, id, int, slice) => {
      const writer = new ByteWriter().writeVarInt(large).writeUInt64(large).writeUInt32(id)
      const reader = new ByteReader(writer.writeInt32(int).writeVarSlice(slice).buffer())
      expect([reader.readVarInt(), reader.readUInt64()]).toEqual([large, large])
      expect([reader.readUInt32(), reader.readInt32()]).toEqual([id, int])
      expect([reader.readVarSlice(), reader.available]).toEqual([slice, 0])
    }),
  )
})

test('numbers that cannot be exact are refused', () => {
  const reader = new ByteReader(hexToBytes('ff00000000000020000000'))
  expect(() => reader.readVarInt()).toThrow('VarInt exceeds MAX_SAFE_INTEGER')
  expect(() => getVarint(hexToBytes('ff0000000000000000'), 0)).toThrow('unexpected parameters')
})

test.each([
  [419_199, '191ba85b'],
  [419_200, 'bb09b876'],
  [3_428_142, '30f33754'],
  [3_428_143, '5b16a537'],
  [0, '5b16a537'],
])('transactions at height %d are signed for the branch %s', (height, branchId) => {
  expect(bytesToHex(zcashBranchIdForHeight(height))).toBe(branchId)
})
