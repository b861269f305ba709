import { sha3_256 } from '@noble/hashes/sha3.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readVersion } from '#device/commands/app-replies.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { publicKeyToAddress } from './address.ts'

const GET_VERSION = 0x03
const GET_ADDRESS = 0x05
const SIGN = 0x06
const MORE_FOLLOWS = 0x80

export const aptosSigner = createSignerModule(session => {
  const app = createAppClient(session, { cla: 0x5b })
  return {
    getVersion: () => app.ask([{ ins: GET_VERSION }], reply => ({ version: readVersion(reply) })),

    getAddress: (path: string, { verify = false } = {}) =>
      app.ask(
        [{ ins: GET_ADDRESS, p1: Number(verify), data: serializeDerivationPath(path) }],
        readAddress,
        verify ? 'VerifyAddress' : 'None',
      ),

    /** `transaction` is the raw one, in hexadecimal. */
    async signTransaction(path: string, transaction: string) {
      const parts = splitInChunks(toSigningMessage(transaction))
      const apdus = parts.map(({ chunkedData: data, more }, index) => ({
        ins: SIGN,
        p1: index + 1,
        p2: more ? MORE_FOLLOWS : 0,
        data,
      }))
      const start = { ins: SIGN, p2: MORE_FOLLOWS, data: serializeDerivationPath(path) }
      return bytesToHex(await app.ask([start, ...apdus], readSignature, 'SignTransaction'))
    },
  }
})

/** The length counts one more byte, which stands before the key. */
function readAddress(reply: ApduParser) {
  const field = required(reply.extractFieldLVEncoded(), 'Cannot extract public key')
  const publicKey = bytesToHex(field.slice(1))
  const chainCode = bytesToHex(required(reply.extractFieldLVEncoded(), 'Cannot extract chain code'))
  return { publicKey, chainCode, address: publicKeyToAddress(publicKey) }
}

const readSignature = (reply: ApduParser) =>
  required(reply.extractFieldLVEncoded(), 'No signature returned')

/** So that a signature for this purpose fits no other. */
const toSigningMessage = (transaction: string) =>
  concatBytes(sha3_256(utf8ToBytes('APTOS::RawTransaction')), hexToBytes(transaction))
