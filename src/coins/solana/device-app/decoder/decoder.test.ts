import {
  addEncoderSizePrefix,
  address,
  getAddressEncoder,
  getArrayEncoder,
  getF64Encoder,
  getI128Encoder,
  getNullableEncoder,
  getStructEncoder,
  getU8Encoder,
  getU16Encoder,
  getU32Encoder,
  getU64Encoder,
  getUtf8Encoder,
} from '@solana/kit'
import { expect, test } from 'vitest'
import { decodeInstruction, type EnumVariant } from './decode-instruction.ts'

const variant = { enumId: 'Side', variantIndex: 1, variantName: 'Sell', kind: 2, payload: 3 }

function decode(typePool: number[], data: ArrayLike<number>, enumVariants: EnumVariant[] = []) {
  const types = { typePool: Uint8Array.from(typePool), rootType: 0, enumVariants }
  return decodeInstruction(types, Uint8Array.from(data))
}

test('data is read as the chain’s own library writes it', () => {
  const owner = address('C'.repeat(43))
  const data = getStructEncoder([
    ['side', getU8Encoder()],
    ['price', getU64Encoder()],
    ['change', getI128Encoder()],
    ['owner', getAddressEncoder()],
    ['name', addEncoderSizePrefix(getUtf8Encoder(), getU32Encoder())],
    ['parts', getArrayEncoder(getU16Encoder(), { size: getU8Encoder() })],
    ['limit', getNullableEncoder(getU64Encoder(), { noneValue: 'zeroes' })],
    ['rate', getF64Encoder()],
  ]).encode({
    side: 1,
    price: 2n ** 64n - 1n,
    change: -5n,
    owner,
    name: 'Zoë',
    parts: [1, 500],
    limit: null,
    rate: 0.25,
  })
  const pool = [
    0x20,
    8,
    1,
    3,
    4,
    5,
    6,
    7,
    9,
    10,
    0x28,
    1,
    0,
    2,
    4,
    ...new TextEncoder().encode('Side'),
    0x02,
    0x04,
    0x0a,
    0x11,
    0x14,
    3,
    0,
    0x26,
    1,
    2,
    0x04,
    0x23,
    1,
    3,
    0x0c,
  ]
  // The variant carries the price.
  const priceInside = pool.with(1, 7)
  priceInside.splice(3, 1)
  expect(decode(priceInside, data, [variant])).toEqual({
    data: {
      leaves: [
        { path: '0100', value: 'Sell' },
        { path: '020001', value: 2n ** 64n - 1n },
        { path: '0101', value: -5n },
        { path: '0102', value: owner },
        { path: '0103', value: 'Zoë' },
        { path: '02040000', value: 1 },
        { path: '02040001', value: 500 },
        { path: '0106', value: 0.25 },
      ],
      selectedEnumVariants: [{ enumId: 'Side', variantIndex: 1 }],
    },
  })
})

const endless = 'exceeded max nesting depth 64 (recursive type pool?)'

test.each([
  ['a type inside itself', [0x20, 1, 0], [], endless],
  ['a size inside itself', [0x23, 1, 0], [0], endless],
  // Each level looks twice at the next one, 2^60 times in all.
  [
    'types that double',
    [0x23, 1, 1, ...Array.from({ length: 60 }, (_, at) => [0x20, 2, at + 2, at + 2]).flat(), 1],
    [0],
    'exceeded 100000 node visits',
  ],
  ['four billion empty elements', [0x26, 3, 1, 0x20, 0], [255, 255, 255, 255], 'exceeded 100000'],
  ['an array without end', [0x27, 1, 0x20, 0], [1], 'exceeded 100000'],
  ['a length past the end', [0x14, 3, 0], [255, 255, 255, 255, 65], 'truncated bytes'],
  ['a length past all numbers', [0x14, 4, 0], Array(8).fill(255), 'too large to represent'],
  ['an overlong number', [0x0d], [128, 128, 128, 1], 'overlong SHORT_U16 varint'],
  ['an address that is cut', [0x11], Array(31).fill(1), 'truncated PUBKEY_32'],
  ['a pool that is cut', [0x28, 1, 0, 1, 9, 65], [], 'truncated ENUM enum_id'],
  ['a type that is not there', [0x20, 1, 7], [], 'no type 7 in the pool'],
  ['a kind that nobody knows', [0x7f], [], 'decoder: unhandled kind 0x7f'],
  ['a size that varies', [0x23, 1, 1, 0x14, 1, 0], [0], 'variable-size inner is not supported'],
])('%s is refused', (_what, pool, data, text) => {
  expect(decode(pool, data)).toMatchObject({ error: { message: expect.stringContaining(text) } })
})

test('what is missing is skipped', () => {
  const option = [0x20, 2, 1, 4, 0x23, 1, 2, 0x20, 2, 3, 5, 0x03, 0x01, 0x04]
  const skipped = decode(option, [...Array(13).fill(0), 7])
  expect(skipped).toMatchObject({ data: { leaves: [{ path: '0101', value: 7 }] } })
  const unknown = [0x28, 1, 0, 1, 1, 65]
  expect(decode(unknown, [4])).toMatchObject({ data: { leaves: [{ path: '00', value: 4 }] } })
})
