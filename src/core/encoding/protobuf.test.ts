import protobuf from 'protobufjs'
import { expect, test } from 'vitest'
import {
  findProtobufData,
  findProtobufNumber,
  type ProtobufMessage,
  readProtobufFields,
  writeProtobuf,
} from './protobuf.ts'

const { root } = protobuf.parse(`
  syntax = "proto3";
  message Coin { string denom = 1; string amount = 2; }
  message Payment {
    int64 height = 1; bytes key = 2; repeated Coin coins = 3; fixed32 count = 4; int64 change = 20;
  }
`)
const type = root.lookupType('Payment')
const highest = 2n ** 63n - 1n

test('writes and reads as another library does', () => {
  const key = Uint8Array.of(0, 255)
  const coins = [{ denom: 'uatom', amount: '5' }, { denom: 'ü' }]
  const fields = { height: String(highest), key, coins, change: -1 }
  const known = Uint8Array.from(type.encode(type.fromObject(fields)).finish())
  const atom = writeProtobuf([[1, 'uatom']])
  const message: ProtobufMessage = [
    [1, highest],
    [2, key],
    [3, Uint8Array.of(...atom, ...writeProtobuf([[2, '5']]))],
    [3, [[1, 'ü']]],
    [4, undefined],
    [20, -1n],
  ]
  expect(writeProtobuf(message)).toEqual(known)
  expect(writeProtobuf(message, true)).toEqual(known)
  expect([writeProtobuf([[1, 0n]]), writeProtobuf([[1, 0n]], true)]).toEqual([
    Uint8Array.of(),
    Uint8Array.of(8, 0),
  ])

  expect(findProtobufNumber(known, 1)).toBe(highest)
  expect(BigInt.asIntN(64, findProtobufNumber(known, 20) ?? 0n)).toBe(-1n)
  const texts = [...readProtobufFields(known)]
    .filter(({ number }) => number === 3)
    .map(({ data }) => new TextDecoder().decode(findProtobufData(data, 1)))
  expect(texts).toEqual(['uatom', 'ü'])
})

test('a number of a fixed size comes as its bytes, and half a message ends early', () => {
  const known = Uint8Array.from(type.encode(type.fromObject({ height: 1, count: 258 })).finish())
  expect(findProtobufData(known, 4)).toEqual(Uint8Array.of(2, 1, 0, 0))
  expect([...readProtobufFields(known.slice(0, -1))]).toEqual([{ number: 1, value: 1n }])
})
