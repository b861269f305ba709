import { numberToBytesLE } from '@noble/curves/utils.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { base58 } from '@scure/base'
import { readPublicKey } from '../address.ts'

type FunctionCall = { method: string; args: object; gas: bigint; deposit: bigint }
export type NearAction = { transfer: bigint } | { call: FunctionCall }

export type NearTransaction = {
  signerId: string
  /** "ed25519:…" */
  publicKey: string
  nonce: bigint
  receiverId: string
  /** Of a recent block: the transaction expires some time after it. */
  blockHash: string
  actions: NearAction[]
}

const ED25519 = Uint8Array.of(0)

const writeBytes = (bytes: Uint8Array) => concatBytes(numberToBytesLE(bytes.length, 4), bytes)
const writeText = (text: string) => writeBytes(utf8ToBytes(text))

const writeAction = (action: NearAction): Uint8Array =>
  'transfer' in action
    ? concatBytes(Uint8Array.of(3), numberToBytesLE(action.transfer, 16))
    : concatBytes(
        Uint8Array.of(2),
        writeText(action.call.method),
        writeText(JSON.stringify(action.call.args)),
        numberToBytesLE(action.call.gas, 8),
        numberToBytesLE(action.call.deposit, 16),
      )

/** What the device signs. */
export function encodeTransaction(transaction: NearTransaction): Uint8Array {
  const { signerId, publicKey, nonce, receiverId, blockHash, actions } = transaction
  return concatBytes(
    writeText(signerId),
    ED25519,
    readPublicKey(publicKey),
    numberToBytesLE(nonce, 8),
    writeText(receiverId),
    base58.decode(blockHash),
    numberToBytesLE(actions.length, 4),
    ...actions.map(writeAction),
  )
}

const SIGNATURE_LENGTH = 64

/** What nodes take. */
export const attachSignature = (unsigned: Uint8Array, signature: Uint8Array): Uint8Array =>
  concatBytes(unsigned, ED25519, signature)

/** Whom a signed transaction is from, and the hash under which the chain knows it. */
export function describeSigned(signed: Uint8Array): { signerId: string; hash: string } {
  const unsigned = signed.subarray(0, -SIGNATURE_LENGTH - ED25519.length)
  const length = new DataView(signed.buffer, signed.byteOffset).getUint32(0, true)
  return {
    signerId: new TextDecoder().decode(signed.subarray(4, 4 + length)),
    hash: base58.encode(sha256(unsigned)),
  }
}
