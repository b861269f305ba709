import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { splitDerivationPath, uint32Bytes } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readSignature } from '#device/commands/app-replies.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { toImplicitAccount, writePublicKey } from './address.ts'

const SIGN = 0x02
const GET_KEY = 0x04
const SHOW_ADDRESS = 0x05
const SILENTLY = 0x01
const LAST_PART = 0x80
const P2 = 0x57

export const nearSigner = createSignerModule(session => {
  const app = createAppClient(session, { cla: 0x80 })
  return {
    getAddress(path: string, { verify = false } = {}) {
      const data = writePath(path)
      const show = { ins: SHOW_ADDRESS, p2: P2, data }
      const read = { ins: GET_KEY, p1: SILENTLY, p2: P2, data }
      return verify
        ? app.ask([show, read], readAddress, 'VerifyAddress')
        : app.ask([read], readAddress)
    },

    /** `transaction` is in base64. */
    async signTransaction(path: string, transaction: string) {
      const request = concatBytes(writePath(path), base64.decode(transaction))
      const apdus = splitInChunks(request).map(({ chunkedData: data, more }) => ({
        ins: SIGN,
        p1: more ? 0 : LAST_PART,
        p2: P2,
        data,
      }))
      return bytesToHex(await app.ask(apdus, readSignature, 'SignTransaction'))
    },
  }
})

const writePath = (path: string) => uint32Bytes(splitDerivationPath(path))

/** The app shows the account's id and tells only the key, which is the same. */
function readAddress(reply: ApduParser) {
  const key = required(reply.extractFieldByLength(32), 'Public key is missing')
  return { publicKey: writePublicKey(key), address: toImplicitAccount(key) }
}
