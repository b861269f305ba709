import { concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { uint32Bytes } from '#core/derivation/derivation-path.ts'
import {
  readAccountAddress,
  readBlockHash,
  readContractAddress,
  readPublicKey,
} from '../address.ts'

/** A value as contracts take it, in the form of the nodes. */
export type Micheline =
  | { int: string }
  | { string: string }
  | { bytes: string }
  | { prim: string; args?: Micheline[]; annots?: string[] }
  | Micheline[]

export type Parameters = { entrypoint: string; value: Micheline }

type Common = {
  source: string
  fee: string
  counter: string
  gas_limit: string
  storage_limit: string
}
/** What an account does, in the form of the nodes. Amounts are decimal texts. */
export type Step =
  | { kind: 'reveal'; public_key: string }
  | { kind: 'transaction'; amount: string; destination: string; parameters?: Parameters }
  | { kind: 'delegation'; delegate?: string }
export type Operation = Common & Step

const tags = { reveal: 107, transaction: 108, delegation: 110 }
const YES = Uint8Array.of(0xff)
const NO = Uint8Array.of(0)

/** The bytes that an account signs, behind those of what they are. */
export const encodeOperations = (branch: string, operations: readonly Operation[]): Uint8Array =>
  concatBytes(known(readBlockHash(branch), branch), ...operations.map(encodeOperation))

function encodeOperation(operation: Operation): Uint8Array {
  const { kind, source, fee, counter, gas_limit, storage_limit } = operation
  return concatBytes(
    Uint8Array.of(tags[kind]),
    known(readAccountAddress(source), source),
    ...[fee, counter, gas_limit, storage_limit].map(encodeNatural),
    encodeStep(operation),
  )
}

function encodeStep(step: Step): Uint8Array {
  switch (step.kind) {
    case 'reveal':
      // No proof follows, which only keys of another kind need.
      return concatBytes(known(readPublicKey(step.public_key), step.public_key), NO)
    case 'delegation':
      return step.delegate === undefined
        ? NO
        : concatBytes(YES, known(readAccountAddress(step.delegate), step.delegate))
    case 'transaction':
      return concatBytes(
        encodeNatural(step.amount),
        encodeDestination(step.destination),
        encodeParameters(step.parameters),
      )
  }
}

function encodeDestination(address: string): Uint8Array {
  const account = readAccountAddress(address)
  if (account) return concatBytes(NO, account)
  return concatBytes(Uint8Array.of(1), known(readContractAddress(address), address), NO)
}

const entrypoints = [
  'default',
  'root',
  'do',
  'set_delegate',
  'remove_delegate',
  'deposit',
  'stake',
  'unstake',
  'finalize_unstake',
  'set_delegate_parameters',
]

function encodeParameters(parameters: Parameters | undefined): Uint8Array {
  if (!parameters) return NO
  const { entrypoint, value } = parameters
  const isUnit = 'prim' in value && value.prim === 'Unit' && !value.annots?.length
  if (entrypoint === 'default' && isUnit) return NO
  const place = entrypoints.indexOf(entrypoint)
  const name = utf8ToBytes(entrypoint)
  const target =
    place < 0 ? concatBytes(YES, Uint8Array.of(name.length), name) : Uint8Array.of(place)
  return concatBytes(YES, target, withLength(encodeMicheline(value)))
}

/** By their number. */
const primitives = `
  parameter storage code False Elt Left None Pair Right Some True Unit PACK UNPACK BLAKE2B
  SHA256 SHA512 ABS ADD AMOUNT AND BALANCE CAR CDR CHECK_SIGNATURE COMPARE CONCAT CONS
  CREATE_ACCOUNT CREATE_CONTRACT IMPLICIT_ACCOUNT DIP DROP DUP EDIV EMPTY_MAP EMPTY_SET EQ
  EXEC FAILWITH GE GET GT HASH_KEY IF IF_CONS IF_LEFT IF_NONE INT LAMBDA LE LEFT LOOP LSL
  LSR LT MAP MEM MUL NEG NEQ NIL NONE NOT NOW OR PAIR PUSH RIGHT SIZE SOME SOURCE SENDER
  SELF STEPS_TO_QUOTA SUB SWAP TRANSFER_TOKENS SET_DELEGATE UNIT UPDATE XOR ITER LOOP_LEFT
  ADDRESS CONTRACT ISNAT CAST RENAME bool contract int key key_hash lambda list map
  big_map nat option or pair set signature string bytes mutez timestamp unit operation
  address SLICE DIG DUG EMPTY_BIG_MAP APPLY chain_id CHAIN_ID LEVEL SELF_ADDRESS never
  NEVER UNPAIR VOTING_POWER TOTAL_VOTING_POWER KECCAK SHA3 PAIRING_CHECK bls12_381_g1
  bls12_381_g2 bls12_381_fr sapling_state sapling_transaction_deprecated
  SAPLING_EMPTY_STATE SAPLING_VERIFY_UPDATE ticket TICKET_DEPRECATED READ_TICKET
  SPLIT_TICKET JOIN_TICKETS GET_AND_UPDATE chest chest_key OPEN_CHEST VIEW view constant
  SUB_MUTEZ tx_rollup_l2_address MIN_BLOCK_TIME sapling_transaction EMIT Lambda_rec
  LAMBDA_REC TICKET BYTES NAT Ticket IS_IMPLICIT_ACCOUNT INDEX_ADDRESS GET_ADDRESS_INDEX
`
  .trim()
  .split(/\s+/)

export function encodeMicheline(value: Micheline): Uint8Array {
  if (Array.isArray(value)) {
    return concatBytes(Uint8Array.of(2), withLength(concatBytes(...value.map(encodeMicheline))))
  }
  if ('int' in value) return concatBytes(NO, encodeInteger(value.int))
  if ('string' in value) return concatBytes(Uint8Array.of(1), withLength(utf8ToBytes(value.string)))
  if ('bytes' in value) return concatBytes(Uint8Array.of(10), withLength(hexToBytes(value.bytes)))

  const { prim, args = [], annots = [] } = value
  const number = primitives.indexOf(prim)
  if (number < 0) throw new Error(`Contracts know no ${prim}`)
  const inner = concatBytes(...args.map(encodeMicheline))
  const notes = withLength(utf8ToBytes(annots.join(' ')))
  if (args.length > 2) {
    return concatBytes(Uint8Array.of(9, number), withLength(inner), notes)
  }
  const kind = 3 + 2 * args.length + Number(annots.length > 0)
  return concatBytes(Uint8Array.of(kind, number), inner, ...(annots.length > 0 ? [notes] : []))
}

const withLength = (bytes: Uint8Array): Uint8Array =>
  concatBytes(uint32Bytes([bytes.length]), bytes)

/** 7 bits a byte, the lowest first; the top bit says that more follow. */
export function encodeNatural(text: string): Uint8Array {
  const bytes: number[] = []
  let rest = BigInt(text)
  if (rest < 0n) throw new Error(`${text} is below zero`)
  do {
    const low = Number(rest & 0x7fn)
    rest >>= 7n
    bytes.push(rest > 0n ? low | 0x80 : low)
  } while (rest > 0n)
  return Uint8Array.from(bytes)
}

/** The first byte has a sign in place of its highest bit. */
function encodeInteger(text: string): Uint8Array {
  const number = BigInt(text)
  const size = number < 0n ? -number : number
  const sign = number < 0n ? 0x40 : 0
  const low = Number(size & 0x3fn) | sign
  const rest = size >> 6n
  return rest > 0n
    ? concatBytes(Uint8Array.of(low | 0x80), encodeNatural(String(rest)))
    : Uint8Array.of(low)
}

function known(bytes: Uint8Array | undefined, text: string): Uint8Array {
  if (!bytes) throw new Error(`The chain does not know the form of "${text}"`)
  return bytes
}
