import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import {
  cutToAccount,
  serializeDerivationPath,
  uint32Bytes,
} from '#core/derivation/derivation-path.ts'
import { WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readSignature } from '#device/commands/app-replies.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient, type KitSession } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { deriveCredential, getStakeCredential } from './address/account-key.ts'
import { joinBaseAddress, writeAddress } from './address/address-text.ts'
import { formatCardanoPath, parseCardanoPath } from './address/path.ts'
import { type CardanoSigningRequest, writeDeviceRequest } from './device-app/device-request.ts'
import { getNetworkParameters } from './network-parameters.ts'

// Unverified: these codes and layouts were never tried with a device.
const CLASS = 0xe0
const GET_KEY = 0x05
const SHOW_ADDRESS = 0x06
const REVIEW = 0x07
const SIGN = 0x08

export type CardanoSignature = { path: string; witnessSignatureHex: string }

export const cardanoSigner = createSignerModule(createCardanoSigner)

function createCardanoSigner(session: KitSession, currency?: CryptoCurrency) {
  const app = createAppClient(session, { cla: CLASS })
  const network = getNetworkParameters(currency?.id ?? 'cardano')

  /** With the chain code, so that all keys below the path follow from it. In hexadecimal. */
  const getPublicKey = (path: string): Promise<string> =>
    app.ask([{ ins: GET_KEY, data: serializeDerivationPath(path) }], readKey)

  return {
    getPublicKey,

    /** Gives the key of the whole account, and computes the address by itself. */
    async getAddress(path: string, { verify = false } = {}) {
      const place = parseCardanoPath(path)
      const publicKey = await getPublicKey(cutToAccount(path))
      const payment = deriveCredential(publicKey, place)
      const stake = getStakeCredential(publicKey, place.account)
      const hex = joinBaseAddress(network.networkId, payment.key, stake.key)
      if (verify) {
        const data = concatBytes(
          serializeDerivationPath(path),
          serializeDerivationPath(formatCardanoPath(stake.path)),
          uint32Bytes([network.networkId, network.protocolMagic]),
        )
        const shown = await app.ask([{ ins: SHOW_ADDRESS, data }], readSignature, 'VerifyAddress')
        if (bytesToHex(shown) !== hex) throw new WrongDeviceForAccount()
      }
      return { publicKey, address: writeAddress(hex) }
    },

    /** The user agrees once; then each key signs. */
    async sign(transaction: CardanoSigningRequest, paths: string[]) {
      const request = writeDeviceRequest(transaction, network)
      const hash = await app.ask(
        splitInChunks(request).map(({ chunkedData: data, more, extend }) => ({
          ins: REVIEW,
          p1: Number(extend),
          p2: Number(more),
          data,
        })),
        readSignature,
        'SignTransaction',
      )
      const witnesses: CardanoSignature[] = []
      for (const path of paths) {
        const apdu = { ins: SIGN, data: serializeDerivationPath(path) }
        const signature = await app.ask([apdu], readSignature)
        witnesses.push({ path, witnessSignatureHex: bytesToHex(signature) })
      }
      return { txHashHex: bytesToHex(hash), witnesses }
    },
  }
}

function readKey(reply: ApduParser): string {
  const publicKey = required(reply.extractFieldLVEncoded(), 'Cannot extract public key')
  const chainCode = required(reply.extractFieldLVEncoded(), 'Cannot extract chain code')
  return bytesToHex(publicKey) + bytesToHex(chainCode)
}
