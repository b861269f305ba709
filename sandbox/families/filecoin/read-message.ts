import { Address, newFromString, newSecp256k1Address } from '@glif/filecoin-address'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { base32nopad, base64 } from '@scure/base'
import { decode, encode } from 'cborg'
import { writeCoins } from '../../device/write-coins.ts'

/** As the explorer's service takes it. */
export type PostedMessage = {
  version: number
  to: string
  from: string
  nonce: number
  value: string
  gaslimit: number
  gasfeecap: string
  gaspremium: string
  method: number
  params: string
}
export type Posted = { message: PostedMessage; signature: { type: number; data: string } }

const hash = (bytes: Uint8Array) => blake2b(bytes, { dkLen: 32 })
const nameOf = (bytes: Uint8Array) => concatBytes(hexToBytes('0171a0e40220'), hash(bytes))

/** What a sender signs. */
export const hashForSignature = (message: Uint8Array): Uint8Array => hash(nameOf(message))

export const addressOf = (key: Uint8Array): string =>
  newSecp256k1Address(secp256k1.Point.fromBytes(key).toBytes(false), 'f' as never).toString()

const writeAmount = (text: string): Uint8Array => {
  const digits = BigInt(text).toString(16)
  const whole = digits.length % 2 ? `0${digits}` : digits
  return text === '0' ? new Uint8Array() : hexToBytes(`00${whole}`)
}

const writeMessage = (message: PostedMessage): Uint8Array =>
  encode([
    message.version,
    newFromString(message.to).bytes,
    newFromString(message.from).bytes,
    message.nonce,
    writeAmount(message.value),
    message.gaslimit,
    writeAmount(message.gasfeecap),
    writeAmount(message.gaspremium),
    message.method,
    base64.decode(message.params),
  ])

/** The last byte tells how to find the key again. */
export function signHash(hashed: Uint8Array, privateKey: Uint8Array): Uint8Array {
  const options = { prehash: false, format: 'recovered' } as const
  const [recovery = 0, ...numbers] = secp256k1.sign(hashed, privateKey, options)
  return Uint8Array.of(...numbers, recovery)
}

export function signPosted(message: PostedMessage, privateKey: Uint8Array): Posted {
  const proof = signHash(hashForSignature(writeMessage(message)), privateKey)
  return { message, signature: { type: 1, data: base64.encode(proof) } }
}

/** Calls `transfer(address,uint256)` with an Ethereum address. */
export const writeTokenCall = (to: string, amount: bigint): string => {
  const words = [to.slice(2), amount.toString(16)].map(word => word.padStart(64, '0'))
  return base64.encode(encode(hexToBytes(`a9059cbb${words.join('')}`)))
}

/** Who has signed, and the name that the chain gives to the message. */
export function readPosted({ message, signature }: Posted): { signer: string; cid: string } {
  const bytes = writeMessage(message)
  const proof = base64.decode(signature.data)
  const signer = secp256k1.Signature.fromBytes(proof.slice(0, 64), 'compact')
    .addRecoveryBit(proof[64] ?? 0)
    .recoverPublicKey(hashForSignature(bytes))
  const signed = concatBytes(
    Uint8Array.of(0x82),
    bytes,
    encode(concatBytes(Uint8Array.of(signature.type), proof)),
  )
  return {
    signer: addressOf(signer.toBytes()),
    cid: `b${base32nopad.encode(nameOf(signed)).toLowerCase()}`,
  }
}

/** The lines that the device shows of the bytes that it signs. */
export function describeMessage(bytes: Uint8Array): string[] {
  const [, to, , nonce, value, gasLimit, gasFeeCap, , method, params] = decode(bytes)
  const amount = (field: Uint8Array) => BigInt(`0x${bytesToHex(field) || 0}`)
  return [
    `To ${new Address(to).toString()}`,
    `Value ${writeCoins('filecoin', amount(value))}`,
    `Gas ${gasLimit} at ${amount(gasFeeCap)}`,
    `Nonce ${nonce}`,
    `Method ${method}`,
    ...(params.length > 0 ? [`Params ${bytesToHex(params)}`] : []),
  ]
}

/** Of a call of `transfer(address,uint256)`. */
export function readTokenCall(params: string): { to: string; amount: bigint } | undefined {
  if (!params) return undefined
  const call = bytesToHex(decode(base64.decode(params)))
  const [, to, amount] = /^a9059cbb0{24}(.{40})(.{64})$/.exec(call) ?? []
  return to && amount ? { to: `0x${to}`, amount: BigInt(`0x${amount}`) } : undefined
}
