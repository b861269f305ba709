import { OpReturnDataSizeLimit } from '../errors.ts'
import { OP_RETURN_MAX_SIZE } from '../transaction.ts'
import type { CurrencyNetwork } from './currency-network.ts'

/** What an address pays, and what an output script commits to. */
export type Destination =
  | { type: 'keyHash' | 'scriptHash'; hash: Uint8Array }
  | { type: 'witness'; version: number; program: Uint8Array }

const OP_RETURN = 0x6a
const OP_PUSHDATA1 = 0x4c
/** The opcode that pushes the number 0; those of 1 to 16 follow this one. */
const OP_0 = 0x00
const OP_RESERVED = 0x50

/** The opcodes around a hash of 20 bytes. */
const hashScripts = {
  keyHash: { before: [0x76, 0xa9, 20], after: [0x88, 0xac] },
  scriptHash: { before: [0xa9, 20], after: [0x87] },
} as const

export function encodeOutputScript(
  destination: Destination,
  { scriptSuffix = new Uint8Array() }: CurrencyNetwork,
): Uint8Array {
  if (destination.type === 'witness') {
    const { version, program } = destination
    const opcode = version === 0 ? OP_0 : OP_RESERVED + version
    return Uint8Array.of(opcode, program.length, ...program, ...scriptSuffix)
  }
  const { before, after } = hashScripts[destination.type]
  return Uint8Array.of(...before, ...destination.hash, ...after, ...scriptSuffix)
}

/** Nothing for scripts that no address stands for. */
export function decodeOutputScript(
  script: Uint8Array,
  { scriptSuffix = new Uint8Array() }: Pick<CurrencyNetwork, 'scriptSuffix'> = {},
): Destination | undefined {
  const own = script.subarray(0, script.length - scriptSuffix.length)
  return decodeHash(own, 'keyHash') ?? decodeHash(own, 'scriptHash') ?? decodeWitness(own)
}

/** Data in place of a payment. Nodes relay no more than the limit. */
export function encodeOpReturnScript(payload: Uint8Array): Uint8Array {
  const { length } = payload
  if (length > OP_RETURN_MAX_SIZE) throw new OpReturnDataSizeLimit()
  const push = length < OP_PUSHDATA1 ? [length] : [OP_PUSHDATA1, length]
  return Uint8Array.of(OP_RETURN, ...push, ...payload)
}

/** Nothing for scripts that pay. */
export function decodeOpReturnScript(script: Uint8Array): Uint8Array | undefined {
  if (script[0] !== OP_RETURN) return undefined
  return script.slice(script[1] === OP_PUSHDATA1 ? 3 : 2)
}

function decodeHash(script: Uint8Array, type: 'keyHash' | 'scriptHash'): Destination | undefined {
  const { before, after } = hashScripts[type]
  const end = before.length + 20
  const fits =
    script.length === end + after.length &&
    before.every((byte, position) => script[position] === byte) &&
    after.every((byte, position) => script[end + position] === byte)
  return fits ? { type, hash: script.slice(before.length, end) } : undefined
}

function decodeWitness([opcode, size, ...program]: Uint8Array): Destination | undefined {
  if (opcode === undefined || program.length !== size) return undefined
  const version = opcode === OP_0 ? 0 : opcode - OP_RESERVED
  const isVersion = opcode === OP_0 || (version >= 1 && version <= 16)
  return isVersion ? { type: 'witness', version, program: Uint8Array.from(program) } : undefined
}
