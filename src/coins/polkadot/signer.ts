import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { splitDerivationPath, uint32Bytes } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readSignature } from '#device/commands/app-replies.ts'
import { InvalidDeviceResponseError } from '#device/commands/command-errors.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { writeAddress } from './address.ts'
import { getPolkadotChain } from './config.ts'
import type { UnsignedText } from './transaction/craft-transaction.ts'

const GET_ADDRESS = 0x01
const SIGN = 0x02
const parts = { first: 0, next: 1, last: 2 }
const LEVELS = 5
const KEY_LENGTH = 32
const SIGNATURE_LENGTH = 65

/** One app serves all chains: the number in their addresses tells it which one is meant. */
export const polkadotSigner = createSignerModule((session, currency?: CryptoCurrency) => {
  const app = createAppClient(session, { cla: 0xf9 })
  const currencyId = currency?.id ?? 'polkadot'

  function readAddress(reply: ApduParser) {
    const key = required(reply.extractFieldByLength(KEY_LENGTH), 'Public key is missing')
    const address = reply.encodeToString(reply.extractRest())
    if (address !== writeAddress(currencyId, key)) {
      throw new InvalidDeviceResponseError(`${address} is not the address of the app's key`)
    }
    return { publicKey: bytesToHex(key), address }
  }

  return {
    getAddress: (path: string, { verify = false } = {}) => {
      const prefix = uint16(getPolkadotChain(currencyId).prefix)
      const data = concatBytes(writePath(path), prefix)
      return app.ask(
        [{ ins: GET_ADDRESS, p1: Number(verify), data }],
        readAddress,
        verify ? 'VerifyAddress' : 'None',
      )
    },

    async signTransaction(path: string, unsigned: string) {
      const { call, extra, signedOnly, proof }: UnsignedText = JSON.parse(unsigned)
      const blob = hexToBytes(call + extra + signedOnly)
      const apdus = splitInChunks(concatBytes(blob, hexToBytes(proof))).map(
        ({ chunkedData: data, more }) => ({ ins: SIGN, p1: more ? parts.next : parts.last, data }),
      )
      // The app finds the proof behind the transaction. Unverified: that it reads the library's form.
      const data = concatBytes(writePath(path), uint16(blob.length))
      const start = { ins: SIGN, p1: parts.first, data }
      const signature = await app.ask([start, ...apdus], readSignature, 'SignTransaction')
      if (signature.length !== SIGNATURE_LENGTH) {
        throw new InvalidDeviceResponseError(
          `Expected a 65-byte signature, got ${signature.length}`,
        )
      }
      return bytesToHex(signature)
    },
  }
})

function writePath(path: string): Uint8Array {
  const levels = splitDerivationPath(path)
  if (levels.length !== LEVELS) throw new Error(`expected 5 path elements, got ${levels.length}`)
  return uint32Bytes(levels, true)
}

function uint16(value: number): Uint8Array {
  if (value > 0xffff) throw new Error(`The transaction is too long: ${value} bytes`)
  return Uint8Array.of(value & 0xff, value >> 8)
}
