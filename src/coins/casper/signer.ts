import { bytesToHex } from '@noble/hashes/utils.js'
import { InvalidDeviceResponseError } from '#device/commands/command-errors.ts'
import { createPlainSigner } from '#device/signers/plain-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { keyToAddress } from './address.ts'
import { encodeUnsigned } from './transaction/encode-transaction.ts'

/** Nobody has tried it with a real device app: what it answers is checked against its key. */
const { createSigner } = createPlainSigner({
  toBytes: transaction => encodeUnsigned(JSON.parse(transaction)),
  toText: signature => keyToAddress(bytesToHex(signature)),
})

export const casperSigner = createSignerModule(session => {
  const signer = createSigner(session)
  return {
    ...signer,
    /** The app may leave it out, or write it with capitals, by which people notice typing errors. */
    async getAddress(path: string, options?: { verify?: boolean }) {
      const answer = await signer.getAddress(path, options)
      const address = keyToAddress(answer.publicKey)
      if (answer.address && answer.address.toLowerCase() !== address) {
        throw new InvalidDeviceResponseError(
          `${answer.address} is not the address of the app's key`,
        )
      }
      return { ...answer, address }
    },
  }
})
