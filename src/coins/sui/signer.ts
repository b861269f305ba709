import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { createPlainSigner } from '#device/signers/plain-signer.ts'

const ED25519 = Uint8Array.of(0)
/** Stands before all that is signed as a transaction: its purpose, version and application. */
const TRANSACTION_INTENT = Uint8Array.of(0, 0, 0)

export const suiSignerModule = createPlainSigner({
  toBytes: transaction => concatBytes(TRANSACTION_INTENT, base64.decode(transaction)),
  addressOf: publicKey =>
    `0x${bytesToHex(blake2b(concatBytes(ED25519, hexToBytes(publicKey)), { dkLen: 32 }))}`,
})
