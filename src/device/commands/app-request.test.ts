import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import {
  serializeDerivationPath,
  splitDerivationPath,
  uint32Bytes,
} from '#core/derivation/derivation-path.ts'
import type { Apdu } from '../apdu/apdu.ts'
import { readSignature } from './app-replies.ts'
import { type AppApdu, sendAppRequest } from './app-request.ts'
import type { Command, CommandSender } from './command.ts'
import { splitInChunks } from './split-in-chunks.ts'

/** Answers with the number of the APDU; the one at `failing` is refused. */
function recordingDevice(failing = Number.POSITIVE_INFINITY) {
  const sent: Apdu[] = []
  const device: CommandSender = {
    async sendCommand<Data>(command: Command<Data>) {
      sent.push(command.getApdu())
      const statusCode = sent.length === failing ? [0x6a, 0x80] : [0x90, 0x00]
      const response = { data: Uint8Array.of(sent.length), statusCode: Uint8Array.from(statusCode) }
      return command.parseResponse(response, 'pelloB')
    },
  }
  return { device, sent }
}

const path = "44'/60'/5'/1'/7"
const levels = splitDerivationPath(path)
const [, , third = 0, fourth = 0] = levels
const countedPath = serializeDerivationPath(path)

type Frame = [p1: number, p2: number, length: number]

// The rules of real apps, with what each of them expects for a transaction of that length.
test.each<[string, number, (transaction: Uint8Array) => AppApdu[], string, Frame[]]>([
  [
    'a counted path with the data behind it',
    500,
    transaction =>
      splitInChunks(concatBytes(countedPath, transaction)).map(
        ({ chunkedData: data, more, extend }) => ({
          ins: 4,
          p1: Number(extend) | (more ? 0x80 : 0),
          p2: 0x40,
          data,
        }),
      ),
    '058000002c8000003c800000058000000100000007',
    [
      [0x80, 0x40, 255],
      [0x81, 0x40, 255],
      [0x01, 0x40, 11],
    ],
  ],
  [
    'a path without its count, and a flag on the last chunk',
    236,
    transaction =>
      splitInChunks(concatBytes(uint32Bytes(levels), transaction)).map(
        ({ chunkedData: data, more }) => ({ ins: 2, p1: more ? 0 : 0x80, p2: 0x57, data }),
      ),
    '8000002c8000003c800000058000000100000007',
    [
      [0x00, 0x57, 255],
      [0x80, 0x57, 1],
    ],
  ],
  [
    'the path alone, then chunks of 230',
    231,
    transaction => [
      { ins: 4, data: countedPath },
      ...splitInChunks(transaction, 230).map(({ chunkedData: data, more }) => ({
        ins: 4,
        p1: more ? 0x01 : 0x81,
        data,
      })),
    ],
    '058000002c8000003c800000058000000100000007',
    [
      [0x00, 0, 21],
      [0x01, 0, 230],
      [0x81, 0, 1],
    ],
  ],
  [
    'three phases, and a path with the lowest byte first',
    500,
    transaction => [
      {
        ins: 2,
        data: concatBytes(uint32Bytes(levels, true), Uint8Array.of(6), utf8ToBytes('cosmos')),
      },
      ...splitInChunks(transaction).map(({ chunkedData: data, more }) => ({
        ins: 2,
        p1: more ? 1 : 2,
        data,
      })),
    ],
    '2c0000803c00008005000080010000800700000006636f736d6f73',
    [
      [0, 0, 27],
      [1, 0, 255],
      [2, 0, 245],
    ],
  ],
  [
    'numbered chunks',
    256,
    transaction => [
      { ins: 6, p2: 0x80, data: countedPath },
      ...splitInChunks(transaction).map(({ chunkedData: data, more }, index) => ({
        ins: 6,
        p1: index + 1,
        p2: more ? 0x80 : 0,
        data,
      })),
    ],
    '058000002c8000003c800000058000000100000007',
    [
      [0, 0x80, 21],
      [1, 0x80, 255],
      [2, 0, 1],
    ],
  ],
  [
    'an address that is selected before',
    151,
    transaction => [
      { ins: 5, data: uint32Bytes([fourth, third]) },
      ...splitInChunks(transaction, 150).map(({ chunkedData: data, extend }) => ({
        ins: 7,
        p1: extend ? 0x80 : 0,
        p2: 0x80,
        data,
      })),
    ],
    '8000000180000005',
    [
      [0, 0, 8],
      [0, 0x80, 150],
      [0x80, 0x80, 1],
    ],
  ],
  [
    'one level of the path, and flags in both parameters',
    500,
    transaction =>
      splitInChunks(concatBytes(uint32Bytes([third]), transaction), 250).map(
        ({ chunkedData: data, more, extend }) => ({
          ins: 8,
          p1: extend ? 0x80 : 0x01,
          p2: more ? 0x80 : 0,
          data,
        }),
      ),
    '80000005',
    [
      [0x01, 0x80, 250],
      [0x80, 0x80, 250],
      [0x80, 0, 4],
    ],
  ],
  [
    'the length before the text',
    126,
    transaction =>
      splitInChunks(
        concatBytes(countedPath, uint32Bytes([transaction.length]), transaction),
        150,
      ).map(({ chunkedData: data, extend }) => ({ ins: 4, p1: extend ? 0x80 : 0, data })),
    '058000002c8000003c8000000580000001000000070000007e',
    [
      [0, 0, 150],
      [0x80, 0, 1],
    ],
  ],
])('%s', async (_rule, length, split, start, frames) => {
  const { device, sent } = recordingDevice()
  const result = await sendAppRequest(device, 0x55, split(new Uint8Array(length)), readSignature)
  expect(result).toEqual({ data: Uint8Array.of(sent.length) })
  expect(sent.map(({ p1, p2, data }) => [p1, p2, data.length])).toEqual(frames)
  expect(bytesToHex(sent[0]?.data ?? new Uint8Array()).slice(0, start.length)).toBe(start)
})

test('a request ends with its first failure, and one that does not fit is not begun', async () => {
  const { device, sent } = recordingDevice(2)
  const ask = (...lengths: number[]) => {
    const apdus = lengths.map(length => ({ ins: 1, data: new Uint8Array(length) }))
    return sendAppRequest(device, 0x55, apdus, readSignature)
  }
  await expect(ask(255, 256)).rejects.toMatchObject({ message: '256 bytes do not fit one APDU' })
  await expect(ask()).rejects.toMatchObject({ message: 'Nothing to send' })
  expect(sent).toEqual([])
  expect(await ask(1, 2, 3)).toMatchObject({ error: { errorCode: '6a80' } })
  expect(sent).toHaveLength(2)
})
