import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha3_256 } from '@noble/hashes/sha3.js'
import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { answerCommands, joinParts } from '../../device/answer-commands.ts'
import { readBytes, withLength } from '../../device/bytes.ts'
import { type DeviceApp, StatusError } from '../../device/device-app.ts'
import { secp256k1Key } from '../../device/test-keys.ts'
import { writeCoins } from '../../device/write-coins.ts'
import { readSignedText } from './signed-text.ts'

const publicKeyAt = (path: number[]) => secp256k1.getPublicKey(secp256k1Key(path).privateKey, false)

export const keyToAddress = (publicKey: Uint8Array): string =>
  `hx${bytesToHex(sha3_256(publicKey.slice(1)).slice(-20))}`

export const addressAt = (account: number): string =>
  keyToAddress(publicKeyAt(splitDerivationPath(`44'/4801368'/0'/0'/${account}'`)))

/** The last byte tells how to find the key again. */
export function signHash(hash: Uint8Array, privateKey: Uint8Array): Uint8Array {
  const options = { prehash: false, format: 'recovered' } as const
  const [recovery = 0, ...numbers] = secp256k1.sign(hash, privateKey, options)
  return Uint8Array.of(...numbers, recovery)
}

const LONGEST_PART = 150

export const iconApp: DeviceApp = {
  name: 'ICON',
  version: '1.3.4',
  currencyId: 'icon',
  addressAt: path => keyToAddress(publicKeyAt(path)),
  open: ({ confirm }) =>
    answerCommands(0xe0, {
      async 2({ p1, data }) {
        const publicKey = publicKeyAt(readBytes(data).path())
        const address = keyToAddress(publicKey)
        if (p1 === 1) await confirm('Verify address', [address], 0x6986)
        return concatBytes(withLength(publicKey), withLength(address))
      },
      4: joinParts(
        (received, { data }) => {
          if (data.length > LONGEST_PART) throw new StatusError(StatusCodes.INCORRECT_LENGTH)
          const reader = readBytes(received)
          const { privateKey } = secp256k1Key(reader.path())
          const length = reader.number(4)
          const text = reader.rest()
          if (text.length < length) return undefined
          const { to, value, stepLimit } = readSignedText(new TextDecoder().decode(text))
          const lines = [
            writeCoins('icon', String(BigInt(value))),
            to,
            `Steps ${BigInt(stepLimit)}`,
          ]
          const hash = sha3_256(text)
          return confirm('Sign transaction', lines, 0x6986).then(() =>
            concatBytes(signHash(hash, privateKey), hash),
          )
        },
        ({ p1 }) => p1 === 0,
      ),
    }),
}
