import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import {
  BLOCK_WORD,
  commandLayouts,
  FieldType,
  LOGIN_NONCE_LENGTH,
  LOGIN_WORD,
} from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'
import { readBytes } from '../bytes.ts'
import { StatusError } from '../device-app.ts'

/** The bytes of each field by its name in `commandLayouts`. */
export type CommandFields = Record<string, Uint8Array>
export type Command = { type: number; fields: CommandFields }

export type BlockHeader = { version: number; parent: Uint8Array; issuer: Uint8Array }
export type Block = BlockHeader & { commands: Command[]; signature: Uint8Array; hash: Uint8Array }

type Reader = ReturnType<typeof readBytes>
type FieldKind = keyof typeof fieldTypes

const fieldTypes = {
  number: FieldType.number,
  text: FieldType.text,
  publicKey: FieldType.publicKey,
  bytes: FieldType.bytes,
  optionalBytes: FieldType.bytes,
  path: FieldType.bytes,
} as const
const fixedLengths: Record<number, number> = {
  [FieldType.hash]: 32,
  [FieldType.publicKey]: 33,
  [FieldType.signature]: 64,
}
const layouts: Record<number, readonly (readonly [string, FieldKind])[] | undefined> =
  commandLayouts

/** All blocks of a stream. Malformed ones end the exchange with the device, as every bad command. */
export function readBlocks(bytes: Uint8Array): Block[] {
  const reader = readBytes(bytes)
  const blocks: Block[] = []
  while (reader.hasMore()) blocks.push(readBlock(reader))
  return blocks
}

function readBlock(reader: Reader): Block {
  const { header, commandCount } = readHeader(reader)
  const commands = Array.from({ length: commandCount }, () => readCommand(reader))
  const signature = readField(reader, FieldType.signature)
  return { ...header, commands, signature, hash: sha256(writeSigned(header, commands)) }
}

export function readHeader(reader: Reader): { header: BlockHeader; commandCount: number } {
  const version = toNumber(readField(reader, FieldType.number))
  const parent = readField(reader, FieldType.hash)
  const issuer = readField(reader, FieldType.publicKey)
  const commandCount = toNumber(readField(reader, FieldType.number))
  return { header: { version, parent, issuer }, commandCount }
}

/** A draft may lack the keys that its signer fills in. */
export function readCommand(reader: Reader, isDraft = false): Command {
  const type = reader.number(1)
  const value = readBytes(reader.take(reader.number(2)))
  const layout = layouts[type]
  if (!layout) throw new StatusError(StatusCodes.INCORRECT_DATA)
  const fields = layout.map(
    ([name, kind]) => [name, readField(value, fieldTypes[kind], isDraft)] as const,
  )
  if (value.hasMore()) throw new StatusError(StatusCodes.INCORRECT_DATA)
  return { type, fields: Object.fromEntries(fields) }
}

/** What is hashed and signed of a block. */
export function writeSigned({ version, parent, issuer }: BlockHeader, commands: Command[]) {
  return concatBytes(
    utf8ToBytes(BLOCK_WORD),
    writeField(FieldType.number, Uint8Array.of(version)),
    writeField(FieldType.hash, parent),
    writeField(FieldType.publicKey, issuer),
    writeField(FieldType.number, Uint8Array.of(commands.length)),
    ...commands.map(({ type, fields }) => writeField(type, writeCommandFields(type, fields))),
  )
}

function writeCommandFields(type: number, fields: CommandFields): Uint8Array {
  const layout = layouts[type] ?? []
  const written = layout.map(([name, kind]) =>
    writeField(fieldTypes[kind], fields[name] ?? new Uint8Array()),
  )
  return concatBytes(...written)
}

export function isSignedByIssuer(block: Block): boolean {
  return secp256k1.verify(block.signature, block.hash, block.issuer, { prehash: false })
}

export type LoginChallenge = { host: string; nonce: Uint8Array }

export function readLoginChallenge(bytes: Uint8Array): LoginChallenge {
  const reader = readBytes(bytes)
  const host = toText(readField(reader, FieldType.text))
  const nonce = readField(reader, FieldType.bytes)
  if (!host || nonce.length !== LOGIN_NONCE_LENGTH || reader.hasMore())
    throw new StatusError(StatusCodes.INCORRECT_DATA)
  return { host, nonce }
}

export function writeLoginChallenge({ host, nonce }: LoginChallenge): Uint8Array {
  return concatBytes(
    writeField(FieldType.text, utf8ToBytes(host)),
    writeField(FieldType.bytes, nonce),
  )
}

/** Written anew, so that no signature for a login is one for anything else. */
export function writeSignedLogin(challenge: LoginChallenge): Uint8Array {
  return concatBytes(utf8ToBytes(LOGIN_WORD), writeLoginChallenge(challenge))
}

export function writeField(type: number, value: Uint8Array): Uint8Array {
  return concatBytes(Uint8Array.of(type, value.length >> 8, value.length), value)
}

function readField(reader: Reader, type: number, mayBeEmpty = false): Uint8Array {
  if (reader.number(1) !== type) throw new StatusError(StatusCodes.INCORRECT_DATA)
  const value = reader.take(reader.number(2))
  const length = mayBeEmpty && value.length === 0 ? 0 : (fixedLengths[type] ?? value.length)
  if (value.length !== length) throw new StatusError(StatusCodes.INCORRECT_DATA)
  return value
}

export const toNumber = (value: Uint8Array) => Number(`0x${bytesToHex(value) || '0'}`)
export const toText = (value: Uint8Array) => new TextDecoder().decode(value)
export const toPath = (value: Uint8Array) =>
  Array.from({ length: value.length / 4 }, (_, index) =>
    toNumber(value.subarray(index * 4, index * 4 + 4)),
  )
