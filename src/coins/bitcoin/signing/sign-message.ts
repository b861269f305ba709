import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import type { MessageSigner } from '#core/model/coin-module-descriptor.ts'
import { createBitcoinSigner } from '../device-app/signer-context.ts'

/** What the first byte of a signature adds to say that the signer's key is a compressed one. */
const COMPRESSED_KEY = 27 + 4

export const bitcoinMessageSigner: MessageSigner = {
  async signMessage(transport, account, { message, path = account.freshAddressPath }) {
    if (typeof message !== 'string') throw new Error('Invalid message type')
    const app = createBitcoinSigner(transport, account.currency)
    const rsv = await app.signMessage(path, bytesToHex(utf8ToBytes(message)))
    const first = bytesToHex(Uint8Array.of(rsv.v + COMPRESSED_KEY))
    return { rsv, signature: first + rsv.r + rsv.s }
  },
}
