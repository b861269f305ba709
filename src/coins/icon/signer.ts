import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { serializeDerivationPath, uint32Bytes } from '#core/derivation/derivation-path.ts'
import {
  readAddressAndChainCode,
  readAppAddress,
  readVersion,
} from '#device/commands/app-replies.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient, type KitSession } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'

/** In bytes, with the path and the length of the text in the first one. */
const CHUNK = 150
/** The hash of what was signed follows it. */
const SIGNATURE_LENGTH = 65

export const iconSigner = createSignerModule((session: KitSession) => {
  const app = createAppClient(session, { cla: 0xe0 })
  return {
    getAppConfiguration: () =>
      app.ask([{ ins: 0x06 }], reply => {
        const [majorVersion, minorVersion, patchVersion] = readVersion(reply).split('.').map(Number)
        return { majorVersion, minorVersion, patchVersion }
      }),

    getAddress(path: string, { verify = false, chainCode = false } = {}) {
      const data = serializeDerivationPath(path)
      return app.ask(
        [{ ins: 0x02, p1: Number(verify), p2: Number(chainCode), data }],
        chainCode ? readAddressAndChainCode : readAppAddress,
        verify ? 'VerifyAddress' : 'None',
      )
    },

    signTransaction(path: string, transaction: string) {
      const text = utf8ToBytes(transaction)
      const request = concatBytes(serializeDerivationPath(path), uint32Bytes([text.length]), text)
      const apdus = splitInChunks(request, CHUNK).map(({ chunkedData: data, extend }) => ({
        ins: 0x04,
        p1: extend ? 0x80 : 0,
        data,
      }))
      return app.ask(
        apdus,
        reply =>
          base64.encode(required(reply.extractFieldByLength(SIGNATURE_LENGTH), 'No signature')),
        'SignTransaction',
      )
    },
  }
})
