import { concatBytes } from '@noble/hashes/utils.js'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { type AppApdu, type AppRequest, createAppRequests } from '#device/commands/app-request.ts'
import {
  InvalidDeviceResponseError,
  MalformedDeviceDataError,
} from '#device/commands/command-errors.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { partFlags } from './app-codes.ts'

export type SolanaRequest<Data> = AppRequest<Data>

export const { ask: askSolanaApp, need: needFromApp } = createAppRequests(0xe0)

/** Long data takes several APDUs, which say where they stand. */
export function inParts(
  { ins, p1 = 0, p2 = 0 }: Omit<AppApdu, 'data'>,
  data: Uint8Array,
): AppApdu[] {
  if (data.length === 0) {
    throw new MalformedDeviceDataError('No result after processing all chunks')
  }
  return splitInChunks(data).map(({ chunkedData, extend, more }) => ({
    ins,
    p1,
    p2: p2 | (extend ? partFlags.extend : 0) | (more ? partFlags.more : 0),
    data: chunkedData,
  }))
}

/** One key, by its path, and what it signs. */
export function toSigningData(path: string, bytes: Uint8Array): Uint8Array {
  return concatBytes(Uint8Array.of(1), serializeDerivationPath(path), bytes)
}

export function readNothing(reply: ApduParser): void {
  if (reply.getUnparsedRemainingLength() > 0) {
    throw new InvalidDeviceResponseError('Unexpected data in response')
  }
}
