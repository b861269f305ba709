import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import {
  type Field,
  type KindName,
  readFields,
  readValue,
  type ValueOf,
  writeField,
  writeValue,
} from './fields.ts'
import { BLOCK_VERSION, BLOCK_WORD, CommandType, commandLayouts } from './wire-format.ts'

type Layouts = typeof commandLayouts
type FieldsOf<Layout extends readonly (readonly [string, KindName])[]> = {
  [Entry in Layout[number] as Entry[0]]: ValueOf<Entry[1]>
}

/** One step in the life of a stream. */
export type CommandOf<Type extends keyof Layouts> = { type: Type } & FieldsOf<Layouts[Type]>
export type Command = { [Type in keyof Layouts]: CommandOf<Type> }[keyof Layouts]

export type CommandBlock = {
  version: number
  /** The hash of the block that it follows. */
  parent: Uint8Array
  /** The public key of who signed it. */
  issuer: Uint8Array
  /** 1 to 255, in the order in which they count. */
  commands: readonly Command[]
  /** Empty as long as nobody signed. */
  signature: Uint8Array
}

/** What the signer has yet to fill in. */
export const EMPTY_BYTES = new Uint8Array()
export const NULL_ISSUER = Uint8Array.of(3, ...new Uint8Array(32))
export const NO_PARENT = new Uint8Array(32)

export function makeCommandBlock(
  issuer: Uint8Array,
  commands: readonly Command[],
  signature: Uint8Array,
  parent: Uint8Array | null,
): CommandBlock {
  return { version: BLOCK_VERSION, parent: parent ?? NO_PARENT, issuer, commands, signature }
}

export function hashCommandBlock(block: CommandBlock): Uint8Array {
  const unsigned = encodeBlock({ ...block, signature: EMPTY_BYTES })
  return sha256(concatBytes(utf8ToBytes(BLOCK_WORD), unsigned))
}

export function encodeBlocks(blocks: readonly CommandBlock[]): Uint8Array {
  return concatBytes(...blocks.map(encodeBlock))
}

function encodeBlock(block: CommandBlock): Uint8Array {
  const commands = block.commands.map((_, index) => encodeCommand(block, index))
  return concatBytes(encodeBlockHeader(block), ...commands, encodeSignature(block))
}

export function encodeBlockHeader({ version, parent, issuer, commands }: CommandBlock): Uint8Array {
  if (commands.length > 255) throw new Error('A block has at most 255 commands')
  return concatBytes(
    writeValue('number', version),
    writeValue('hash', parent),
    writeValue('publicKey', issuer),
    writeValue('number', commands.length),
  )
}

export function encodeCommand({ commands }: CommandBlock, index: number): Uint8Array {
  const command = commands[index]
  if (!command) throw new Error('Index out of range')
  const values = command as unknown as Record<string, ValueOf<KindName>>
  const fields = commandLayouts[command.type].map(([name, kind]) =>
    writeValue(kind, values[name] as never),
  )
  return writeField(command.type, concatBytes(...fields))
}

export function encodeSignature({ signature }: CommandBlock): Uint8Array {
  return signature.length > 0 ? writeValue('signature', signature) : EMPTY_BYTES
}

/** Signed blocks only, and all of them or none. */
export function decodeBlocks(bytes: Uint8Array): CommandBlock[] {
  const fields = readFields(bytes).values()
  const next = () => fields.next().value
  const blocks: CommandBlock[] = []
  for (let first = next(); first; first = next()) {
    const version = readValue('number', first)
    const parent = readValue('hash', next())
    const issuer = readValue('publicKey', next())
    const count = readValue('number', next())
    const commands = Array.from({ length: Math.min(count, 256) }, () => readCommand(next()))
    blocks.push({ version, parent, issuer, commands, signature: readValue('signature', next()) })
  }
  return blocks
}

export function readCommand(field: Field | undefined): Command {
  const layout = commandLayouts[field?.type as keyof Layouts]
  if (!field || !layout) throw new Error(`No command has the type ${field?.type}`)
  const fields = readFields(field.value)
  if (fields.length !== layout.length) throw new Error('A command has another number of fields')
  const values = layout.map(([name, kind], index) => [name, readValue(kind, fields[index])])
  return { type: field.type, ...Object.fromEntries(values) } as Command
}

/** The first command of a stream, which says where it stands. */
export function isOpening(
  command: Command | undefined,
): command is CommandOf<typeof CommandType.Seed> | CommandOf<typeof CommandType.Derive> {
  return command?.type === CommandType.Seed || command?.type === CommandType.Derive
}
