import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { HARDENED, splitDerivationPath, uint32Bytes } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readAppConfig, readSignature } from '#device/commands/app-replies.ts'
import { InvalidDeviceResponseError } from '#device/commands/command-errors.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { findKeyType } from './address.ts'
import { getCosmosChain } from './config.ts'
import { ExpertModeRequired } from './errors.ts'

const GET_CONFIG = 0x00
const GET_ADDRESS = 0x04
const SIGN = 0x02
const parts = { first: 0, next: 1, last: 2 }
const KEY_LENGTH = 33

/** One app serves all chains: the beginning of the addresses tells it which one is meant. */
export const cosmosSigner = createSignerModule((session, currency?: CryptoCurrency) => {
  const app = createAppClient(session, { cla: 0x55, errors: { '6984': ExpertModeRequired } })
  const currencyId = currency?.id ?? 'cosmos'
  const text = utf8ToBytes(getCosmosChain(currencyId).prefix)
  const prefix = concatBytes(Uint8Array.of(text.length), text)

  function readAddress(reply: ApduParser) {
    const key = required(reply.extractFieldByLength(KEY_LENGTH), 'Public key is missing')
    const publicKey = bytesToHex(key)
    const address = reply.encodeToString(reply.extractRest()).replaceAll('\0', '')
    if (!findKeyType(publicKey, address, currencyId)) {
      throw new InvalidDeviceResponseError(`${address} is not the address of the app's key`)
    }
    return { publicKey, address }
  }

  return {
    getAppConfig: () =>
      app.ask([{ ins: GET_CONFIG }], reply => {
        const { flags, version } = readAppConfig(reply)
        return { isTestMode: flags !== 0, version, isLocked: reply.extract8BitUInt() === 1 }
      }),

    getAddress: (path: string, { verify = false } = {}) =>
      app.ask(
        [{ ins: GET_ADDRESS, p1: Number(verify), data: concatBytes(prefix, writePath(path)) }],
        readAddress,
        verify ? 'VerifyAddress' : 'None',
      ),

    /** `document` is what the chain signs, as text. */
    async signTransaction(path: string, document: string) {
      const apdus = splitInChunks(utf8ToBytes(document)).map(({ chunkedData: data, more }) => ({
        ins: SIGN,
        p1: more ? parts.next : parts.last,
        data,
      }))
      const start = { ins: SIGN, p1: parts.first, data: concatBytes(writePath(path), prefix) }
      const signature = await app.ask([start, ...apdus], readSignature, 'SignTransaction')
      return bytesToHex(secp256k1.Signature.fromBytes(signature, 'der').toBytes('compact'))
    },
  }
})

const LEVELS = 5
const HARDENED_LEVELS = 3

function writePath(path: string): Uint8Array {
  const levels = splitDerivationPath(path)
  if (levels.length !== LEVELS) {
    throw new Error(`expected cosmos style number of path elements, got ${levels.length}`)
  }
  const marked = levels.map((level, index) =>
    index < HARDENED_LEVELS && level < HARDENED ? level + HARDENED : level,
  )
  return uint32Bytes(marked, true)
}
