import { secp256k1 } from '@noble/curves/secp256k1.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { fromRlp, toRlp } from 'viem'
import { keyToAddress } from '../address.ts'
import type { Clause } from '../node/ask-node.ts'

export type VechainBody = {
  chainTag: number
  /** The first 8 bytes of a block's id: the transaction lives for `expiration` blocks from there on. */
  blockRef: string
  expiration: number
  clauses: Clause[]
  gas: bigint
  dependsOn: string | null
  nonce: bigint
} & (
  | { /** Raises the price of gas, by up to 255 parts of 255. */ gasPriceCoef: number }
  | { maxPriorityFeePerGas: bigint; maxFeePerGas: bigint }
)

type Field = Uint8Array | Field[]

/** The newer form, with prices of its own, begins with it. */
const DYNAMIC_FEE = 0x51
const SIGNATURE_LENGTH = 65

export function encodeBody(body: VechainBody): Uint8Array {
  const { chainTag, blockRef, expiration, clauses, gas, dependsOn, nonce } = body
  const hasPrices = 'maxFeePerGas' in body
  const price = hasPrices ? [body.maxPriorityFeePerGas, body.maxFeePerGas] : [body.gasPriceCoef]
  const fields: Field[] = [
    numberBytes(chainTag),
    numberBytes(BigInt(blockRef)),
    numberBytes(expiration),
    clauses.map(({ to, value, data }) => [hexBytes(to), numberBytes(value), hexBytes(data)]),
    ...price.map(numberBytes),
    numberBytes(gas),
    hexBytes(dependsOn),
    numberBytes(nonce),
    [],
  ]
  return write(hasPrices ? DYNAMIC_FEE : undefined, fields)
}

/** The number of the last block that can take it. */
export const findLastBlock = ({
  blockRef,
  expiration,
}: Pick<VechainBody, 'blockRef' | 'expiration'>): number =>
  Number.parseInt(blockRef.slice(2, 10), 16) + expiration

const hexBytes = (hex: string | null) => hexToBytes(hex?.replace(/^0x/i, '') ?? '')

/** Without zeros in front, so that 0 has no bytes at all. */
function numberBytes(number: bigint | number): Uint8Array {
  const digits = number === 0 || number === 0n ? '' : number.toString(16)
  return hexToBytes(digits.length % 2 ? `0${digits}` : digits)
}

function read(bytes: Uint8Array): { kind: number | undefined; fields: Field[] } {
  const kind = bytes[0] === DYNAMIC_FEE ? DYNAMIC_FEE : undefined
  return { kind, fields: fromRlp(kind ? bytes.slice(1) : bytes, 'bytes') as Field[] }
}

const write = (kind: number | undefined, fields: Field[]): Uint8Array =>
  concatBytes(Uint8Array.of(...(kind ? [kind] : [])), toRlp(fields, 'bytes'))

/** A signed transaction has its signature as one more member. */
export function addSignature(unsigned: string, [signature = '']: string[]): string {
  const bytes = hexToBytes(signature)
  if (bytes.length !== SIGNATURE_LENGTH) throw new Error('A signature has 65 bytes')
  // Some apps count from 27 on.
  const recovery = (bytes[64] ?? 0) % 27
  const { kind, fields } = read(hexToBytes(unsigned))
  return bytesToHex(write(kind, [...fields, Uint8Array.of(...bytes.slice(0, 64), recovery)]))
}

const hash = (...parts: Uint8Array[]) => blake2b(concatBytes(...parts), { dkLen: 32 })

/** The network names a transaction by what was signed, and by whom. */
export function hashSigned(signed: string): string {
  const { kind, fields } = read(hexToBytes(signed))
  const signature = fields.at(-1) as Uint8Array
  const signedHash = hash(write(kind, fields.slice(0, -1)))
  const key = secp256k1.Signature.fromBytes(signature.slice(0, 64), 'compact')
    .addRecoveryBit(signature[64] ?? 0)
    .recoverPublicKey(signedHash)
  return `0x${bytesToHex(hash(signedHash, hexBytes(keyToAddress(key.toBytes()))))}`
}
