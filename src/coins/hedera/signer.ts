import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { splitDerivationPath, uint32Bytes } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readSignature } from '#device/commands/app-replies.ts'
import { InvalidDeviceResponseError } from '#device/commands/command-errors.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'

const KEY_LENGTH = 32
/** In the request for a key its place is empty. The app signs with its first key alone. */
const KEY_INDEX = uint32Bytes([0], true)

function readPublicKey(reply: ApduParser): string {
  const key = reply.extractFieldByLength(KEY_LENGTH)
  if (!key) throw new InvalidDeviceResponseError('No public key returned')
  return bytesToHex(key)
}

/** The device knows its keys only: which accounts they own is the network's matter. */
export const hederaSigner = createSignerModule(session => {
  const app = createAppClient(session, { cla: 0xe0 })
  return {
    async getAddress(path: string, { verify = false } = {}) {
      const data = concatBytes(Uint8Array.of(0), uint32Bytes(splitDerivationPath(path)))
      const publicKey = await app.ask(
        [{ ins: 0x02, p1: 1, data }],
        readPublicKey,
        verify ? 'VerifyAddress' : 'None',
      )
      return { publicKey, address: publicKey }
    },

    async signTransaction(_path: string, transaction: string) {
      const data = concatBytes(KEY_INDEX, hexToBytes(transaction))
      return bytesToHex(await app.ask([{ ins: 0x04, data }], readSignature, 'SignTransaction'))
    },
  }
})
