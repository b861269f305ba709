import { concatBytes } from '@noble/hashes/utils.js'
import { type Hex, numberToBytes } from 'viem'
import { toHexaString } from '#core/encoding/hex.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { type AppApdu, type AppRequest, createAppRequests } from '#device/commands/app-request.ts'
import { MalformedDeviceDataError } from '#device/commands/command-errors.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'

export type EthereumRequest<Data> = AppRequest<Data>

export const { ask: askEthereumApp, need: needFromApp } = createAppRequests(0xe0)

/** Long data takes several APDUs; the app tells by their parameters where one begins. */
export function inParts(
  data: Uint8Array,
  describe: (isFirst: boolean) => Omit<AppApdu, 'data'>,
): AppApdu[] {
  return splitInChunks(data).map(({ chunkedData, extend }) => ({
    ...describe(!extend),
    data: chunkedData,
  }))
}

/** Two bytes with the length, then the data. */
export function withLength(data: Uint8Array): Uint8Array {
  if (data.length > 0xffff) {
    throw new MalformedDeviceDataError(`${data.length} bytes are too many for the device`)
  }
  return concatBytes(numberToBytes(data.length, { size: 2 }), data)
}

export function readNothing(): void {}

export type DeviceSignature = {
  /** One byte; what it says depends on what was signed. */
  v: number
  r: Hex
  s: Hex
}

export function readDeviceSignature(
  reply: ApduParser,
  whenEmpty = 'V is missing',
): DeviceSignature {
  const v = required(reply.extract8BitUInt(), whenEmpty)
  const r = required(reply.extractFieldByLength(32), 'R is missing')
  const s = required(reply.extractFieldByLength(32), 'S is missing')
  return { v, r: toHexaString(r) as Hex, s: toHexaString(s) as Hex }
}

/** What is sent in parts is answered with nothing until it is whole. */
export function readFinalSignature(reply: ApduParser): DeviceSignature {
  return readDeviceSignature(reply, 'no signature returned')
}
