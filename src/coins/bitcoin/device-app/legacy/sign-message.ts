import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { TransportError } from '#core/errors/device-errors.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ApduParser } from '#device/apdu/apdu-parser.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import type { MessageSignature } from '../bitcoin-device-app.ts'
import { LegacyBlock, LegacyInstruction } from '../device-codes.ts'
import { DER_SEQUENCE, sendRequest } from './device-requests.ts'

const PREPARE = 0x00
const SIGN = 0x80
const FIRST_PIECE = 0x01

/** How much of the message the first chunk holds together with the path. */
const FIRST_CHUNK = 46
const CHUNK = 50
const MAX_LENGTH = 0xffff

export async function signMessage(
  transport: DeviceTransport,
  path: string,
  message: Uint8Array,
): Promise<MessageSignature> {
  if (message.length > MAX_LENGTH) throw new RangeError('The message is too long for the device')
  const send = (p1: number, p2: number, data: Uint8Array) =>
    sendRequest(transport, LegacyInstruction.SIGN_MESSAGE, { p1, p2, data })

  const pathBytes = serializeDerivationPath(path)
  const length = Uint8Array.of(message.length >> 8, message.length & 0xff)
  const start = message.slice(0, FIRST_CHUNK - pathBytes.length)
  if (start.length > 0) await send(PREPARE, FIRST_PIECE, concatBytes(pathBytes, length, start))
  for (const { chunkedData } of splitInChunks(message.slice(start.length), CHUNK)) {
    await send(PREPARE, LegacyBlock.NEXT, chunkedData)
  }
  return readSignature(await send(SIGN, 0, Uint8Array.of(0)))
}

/** A DER signature whose first byte also tells `v`. */
function readSignature(data: Uint8Array): MessageSignature {
  const reply = new ApduParser({ data })
  const first = reply.extract8BitUInt()
  reply.extractFieldByLength(2)
  const r = reply.extractFieldLVEncoded()
  reply.extractFieldByLength(1)
  const s = reply.extractFieldLVEncoded()
  if (first === undefined || !r || !s) throw new TransportError('The reply is too short')
  return { v: first - DER_SEQUENCE, r: toHexNumber(r), s: toHexNumber(s) }
}

/** DER leaves out leading zeros, and adds one to numbers that would look negative. */
function toHexNumber(bytes: Uint8Array): string {
  return bytesToHex(bytes).padStart(64, '0').slice(-64)
}
