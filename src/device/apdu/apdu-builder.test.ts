import { bytesToHex } from '@noble/hashes/utils.js'
import fc from 'fast-check'
import { expect, test } from 'vitest'
import { readHex } from '#core/encoding/hex.ts'
import { encodeApdu } from './apdu.ts'
import { APDU_MAX_PAYLOAD, ApduBuilder } from './apdu-builder.ts'
import { ApduParser } from './apdu-parser.ts'
import { ByteArrayBuilder } from './byte-array-builder.ts'

const header = { cla: 0xe0, ins: 0x1d8, p1: 0, p2: 1 }

test('an APDU reads back as it was built', () => {
  const fields = fc.record({
    small: fc.integer({ min: 0, max: 0xff }),
    medium: fc.integer({ min: 0, max: 0xffff }),
    large: fc.integer({ min: 0, max: 0xffffffff }),
    bytes: fc.uint8Array({ maxLength: 200 }),
  })
  fc.assert(
    fc.property(fields, ({ small, medium, large, bytes }) => {
      const { data } = new ApduBuilder(header)
        .add8BitUIntToData(small)
        .add16BitUIntToData(medium)
        .add32BitUIntToData(large)
        .encodeInLVFromBuffer(bytes)
        .build()
      const parser = new ApduParser({ data })
      expect(parser.extract8BitUInt()).toBe(small)
      expect(parser.extract16BitUInt()).toBe(medium)
      expect(parser.extract32BitUInt()).toBe(large)
      expect(parser.extractFieldLVEncoded()).toEqual(bytes)
      expect(parser.getUnparsedRemainingLength()).toBe(0)
    }),
  )
})

test('numbers have the bytes that the platform gives them', () => {
  fc.assert(
    fc.property(fc.bigInt({ min: 0n, max: 2n ** 64n - 1n }), fc.boolean(), (value, bigEndian) => {
      const expected = new DataView(new ArrayBuffer(8))
      expected.setBigUint64(0, value, !bigEndian)
      const built = new ByteArrayBuilder().add64BitUIntToData(value, bigEndian).build()
      expect(built).toEqual(new Uint8Array(expected.buffer))
    }),
  )
})

test('what cannot be written is left out whole and noted', () => {
  const builder = new ApduBuilder(header)
    .addBufferToData(new Uint8Array(APDU_MAX_PAYLOAD - 3))
    .add32BitUIntToData(1)
    .add8BitUIntToData(256)
    .add8BitUIntToData(-1)
    .addHexaStringToData('0xabc')
    .addHexaStringToData('')
    .encodeInLVFromAscii('né')
    .addAsciiStringToData('né')
  expect(builder.getErrors()).toHaveLength(6)
  const apdu = encodeApdu(builder.build())
  expect(bytesToHex(apdu.slice(0, 5))).toBe('e0d80001ff')
  expect(bytesToHex(apdu.slice(-3))).toBe('6ec3a9')
})

test('TLV fields carry tag, length and value', () => {
  const built = new ByteArrayBuilder()
    .encodeInTLVFromUInt8(0x01, 5)
    .encodeInTLVFromUInt64(0x23, 1n)
    .encodeInTLVFromHexa(0x15, '0xBEEF')
    .build()
  expect(bytesToHex(built)).toBe('010105' + '23080000000000000001' + '1502beef')
})

test('a reply that runs out gives nothing and can still be read on', () => {
  const parser = new ApduParser({ data: readHex('05aabb') as Uint8Array })
  expect(parser.extractFieldLVEncoded()).toBeUndefined()
  expect(parser.extract32BitUInt()).toBeUndefined()
  expect(parser.extractFieldByLength(0)).toEqual(new Uint8Array())
  expect(parser.extract8BitUInt()).toBe(5)
})
