import { concatBytes } from '@noble/hashes/utils.js'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { ByteWriter } from '../../bytes/byte-writer.ts'
import { DeviceClass, LegacyBlock, LegacyInstruction } from '../device-codes.ts'

/** The oldest devices take no more at a time of what they hash. */
const HASH_BLOCK = 50

export function splitInBlocks(bytes: Uint8Array): Uint8Array[] {
  return splitInChunks(bytes, HASH_BLOCK).map(({ chunkedData }) => chunkedData)
}

/** The sequence stands at the end of the last block. */
export function splitScript(script: Uint8Array, sequence: Uint8Array): Uint8Array[] {
  const blocks = splitInBlocks(script)
  const last = blocks.pop() ?? new Uint8Array()
  return [...blocks, concatBytes(last, sequence)]
}

export async function sendRequest(
  transport: DeviceTransport,
  instruction: number,
  { p1 = 0, p2 = 0, data }: { p1?: number; p2?: number; data: Uint8Array },
): Promise<Uint8Array> {
  const reply = await transport.send(DeviceClass.LEGACY, instruction, p1, p2, data)
  return reply.slice(0, -2)
}

/** The device reads on across the ends of blocks. Gives its answer to the last one. */
export async function sendBlocks(
  transport: DeviceTransport,
  instruction: number,
  blocks: Iterable<Uint8Array>,
  p2 = 0,
): Promise<Uint8Array> {
  let p1: number = LegacyBlock.FIRST
  let answer: Uint8Array = new Uint8Array()
  for (const block of blocks) {
    // A long output script does not fit into one APDU.
    for (const { chunkedData: data } of splitInChunks(block)) {
      answer = await sendRequest(transport, instruction, { p1, p2, data })
      p1 = LegacyBlock.NEXT
    }
  }
  return answer
}

/** When the device has seen the outputs for the first time, it asks its user to approve them. */
export async function hashOutputs(
  transport: DeviceTransport,
  outputs: Uint8Array,
  changePath?: string,
): Promise<void> {
  const send = (p1: number, data: Uint8Array) =>
    sendRequest(transport, LegacyInstruction.HASH_OUTPUTS, { p1, data })
  if (changePath) await send(LegacyBlock.CHANGE_PATH, serializeDerivationPath(changePath))
  for (const { chunkedData, more } of splitInChunks(outputs, HASH_BLOCK)) {
    await send(more ? 0 : LegacyBlock.LAST_OUTPUTS, chunkedData)
  }
}

export type SignatureRequest = {
  lockTime: number
  sigHashType: number
  expiryHeight?: Uint8Array
}

/** Zcash's app takes what follows the outputs once, before it signs for any input. */
export async function commitEnding(
  transport: DeviceTransport,
  { lockTime, sigHashType, expiryHeight = new Uint8Array(4) }: SignatureRequest,
): Promise<void> {
  const data = new ByteWriter()
    .writeUInt32(lockTime)
    .writeSlice(Uint8Array.of(0, 0, sigHashType))
    .writeSlice(expiryHeight)
    .buffer()
  await sendRequest(transport, LegacyInstruction.SIGN_UNTRUSTED_HASH, { data })
}

/** The signature as it stands in the transaction, its hash type last. */
export async function requestSignature(
  transport: DeviceTransport,
  path: string,
  { lockTime, sigHashType, expiryHeight = new Uint8Array() }: SignatureRequest,
): Promise<Uint8Array> {
  const lockTimeBytes = new ByteWriter().writeUInt32(lockTime).buffer().reverse()
  const data = concatBytes(
    serializeDerivationPath(path),
    Uint8Array.of(0),
    lockTimeBytes,
    Uint8Array.of(sigHashType),
    expiryHeight,
  )
  const answer = await sendRequest(transport, LegacyInstruction.SIGN_UNTRUSTED_HASH, { data })
  // The device also hides in the first byte which of the keys that fit the signature is its own.
  return Uint8Array.of(DER_SEQUENCE, ...answer.slice(1))
}

export const DER_SEQUENCE = 0x30
