import { hexToBytes } from '@noble/hashes/utils.js'
import { InvalidDeviceResponseError } from '#device/commands/command-errors.ts'
import type { KitSession } from '#device/device-actions/app-signer.ts'
import { createPlainSigner } from '#device/signers/plain-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { keyToAddress } from './address.ts'

const plain = createPlainSigner()

/** Nobody has tried it with a real device app: what it answers is checked against its key. */
export const vechainSigner = createSignerModule((session: KitSession) => {
  const signer = plain.createSigner(session)
  return {
    ...signer,
    async getAddress(path: string, options?: { verify?: boolean }) {
      const answer = await signer.getAddress(path, options)
      const address = keyToAddress(hexToBytes(answer.publicKey))
      if (toDigits(answer.address) !== toDigits(address)) {
        throw new InvalidDeviceResponseError(
          `${answer.address} is not the address of the app's key`,
        )
      }
      return { ...answer, address }
    },
  }
})

/** The app may write it without "0x", and in one case. */
const toDigits = (address: string) => address.toLowerCase().replace(/^0x/, '')
