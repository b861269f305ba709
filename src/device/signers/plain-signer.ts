import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { TransportError } from '#core/errors/device-errors.ts'
import type { ApduParser } from '../apdu/apdu-parser.ts'
import { readAddressAndChainCode, readAppAddress, readSignature } from '../commands/app-replies.ts'
import { InvalidDeviceResponseError } from '../commands/command-errors.ts'
import { splitInChunks } from '../commands/split-in-chunks.ts'
import { createAppClient, type KitSession } from '../device-actions/app-signer.ts'
import { createSignerModule } from './signer-module.ts'

type PlainApp = {
  /** Throws for a path at which the chain has no keys. */
  checkPath?(path: string): void
  /** Stands in every APDU; some apps choose the curve by it. */
  p2?: number
  /** What the device signs, from the crafted transaction; hexadecimal by default. */
  toBytes?(transaction: string): Uint8Array
  /** The signature as `combine` takes it; hexadecimal by default. */
  toText?(signature: Uint8Array): string
  /** The address of a public key in hexadecimal. An app that shows another one is refused. */
  addressOf?(publicKey: string): string
}

/**
 * `loadSigner` and `loadSetup` of a family whose device app speaks as XRP's does. `createSigner` is for
 * those that sign messages, too.
 */
export function createPlainSigner({
  checkPath,
  p2 = 0,
  toBytes = hexToBytes,
  toText = bytesToHex,
  addressOf,
}: PlainApp = {}) {
  const writePath = (path: string) => {
    checkPath?.(path)
    return serializeDerivationPath(path)
  }
  const readAddress = (reply: ApduParser, read: typeof readAppAddress) => {
    const answer = read(reply)
    if (addressOf && addressOf(answer.publicKey) !== answer.address) {
      throw new InvalidDeviceResponseError(`${answer.address} is not the address of the app's key`)
    }
    return answer
  }

  const createSigner = (session: KitSession) => {
    const app = createAppClient(session, { cla: 0xe0 })
    return {
      getAddress: (path: string, { verify = false, chainCode = false } = {}) =>
        app.ask(
          [{ ins: 0x02, p1: Number(verify), p2: p2 | Number(chainCode), data: writePath(path) }],
          reply => readAddress(reply, chainCode ? readAddressAndChainCode : readAppAddress),
          verify ? 'VerifyAddress' : 'None',
        ),

      async signTransaction(path: string, transaction: string) {
        const payload = toBytes(transaction)
        if (payload.length === 0) throw new TransportError('Cannot sign an empty transaction')
        const parts = splitInChunks(concatBytes(writePath(path), payload))
        const apdus = parts.map(({ chunkedData: data, more, extend }) => ({
          ins: 0x04,
          p1: Number(extend) | (more ? 0x80 : 0),
          p2,
          data,
        }))
        return toText(await app.ask(apdus, readSignature, 'SignTransaction'))
      },
    }
  }
  return { ...createSignerModule(createSigner), createSigner }
}
