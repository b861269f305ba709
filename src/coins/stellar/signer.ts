import { hexToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { createPlainSigner } from '#device/signers/plain-signer.ts'
import { writeAddress } from './address.ts'

/** Nobody has tried it with a real device app: what it answers is checked against its key. */
export const stellarSigner = createPlainSigner({
  toBytes: base64.decode,
  toText: base64.encode,
  addressOf: publicKey => writeAddress(hexToBytes(publicKey)),
})
