import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { splitDerivationPath, uint32Bytes } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readSignature } from '#device/commands/app-replies.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { writeAddress } from './address.ts'

const GET_ADDRESS = 0x03
const SIGN = 0x08
const SHOW = 0x80
const FIRST_PART = 0x01
const LATER_PART = 0x80
const MORE_FOLLOWS = 0x80
/** In bytes. */
const CHUNK = 250

export const algorandSigner = createSignerModule(session => {
  const app = createAppClient(session, { cla: 0x80 })
  return {
    getAddress: (path: string, { verify = false } = {}) =>
      app.ask(
        [{ ins: GET_ADDRESS, p1: verify ? SHOW : 0, data: writeAccount(path) }],
        readKey,
        verify ? 'VerifyAddress' : 'None',
      ),

    /** `transaction` is in hexadecimal. */
    async signTransaction(path: string, transaction: string) {
      const request = concatBytes(writeAccount(path), hexToBytes(transaction))
      const apdus = splitInChunks(request, CHUNK).map(({ chunkedData: data, more }, index) => ({
        ins: SIGN,
        p1: index === 0 ? FIRST_PART : LATER_PART,
        p2: more ? MORE_FOLLOWS : 0,
        data,
      }))
      return bytesToHex(await app.ask(apdus, readSignature, 'SignTransaction'))
    },
  }
})

/** The app numbers its accounts by the third level of their paths. */
const writeAccount = (path: string) => uint32Bytes(splitDerivationPath(path).slice(2, 3))

function readKey(reply: ApduParser) {
  const key = required(reply.extractFieldByLength(32), 'Public key is missing')
  return { publicKey: bytesToHex(key), address: writeAddress(key) }
}
