import { ed25519 } from '@noble/curves/ed25519.js'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { b58Encode, getPkhfromPk, PrefixV2 } from '@taquito/utils'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { answerCommands, joinParts } from '../../device/answer-commands.ts'
import { readBytes, withLength } from '../../device/bytes.ts'
import {
  type AppContext,
  type AppRun,
  type DeviceApp,
  StatusError,
} from '../../device/device-app.ts'
import { ed25519Key, secp256k1Key } from '../../device/test-keys.ts'

const SECP256K1 = 1
const LAST = 0x81

export const keyAt = (path: number[], curve = 0): string =>
  curve === SECP256K1
    ? b58Encode(secp256k1.getPublicKey(secp256k1Key(path).privateKey), PrefixV2.Secp256k1PublicKey)
    : b58Encode(ed25519.getPublicKey(ed25519Key(path)), PrefixV2.Ed25519PublicKey)

export const addressAt = (path: number[], curve?: number): string =>
  getPkhfromPk(keyAt(path, curve))

export const tezosApp: DeviceApp = {
  name: 'Tezos Wallet',
  version: '3.0.6',
  currencyId: 'tezos',
  addressAt: path => addressAt(path),
  open: runTezosApp,
}

function runTezosApp({ confirm, version }: AppContext): AppRun {
  const getKey = ({ data, p2 }: Apdu) => {
    const path = readBytes(data).path()
    // With a byte before it that tells its form.
    return withLength(
      p2 === SECP256K1
        ? secp256k1.getPublicKey(secp256k1Key(path).privateKey, false)
        : concatBytes(Uint8Array.of(2), ed25519.getPublicKey(ed25519Key(path))),
    )
  }

  async function signWhole(request: Uint8Array, curve: number) {
    const reader = readBytes(request)
    const path = reader.path()
    const message = reader.rest()
    await confirm('Sign transaction', await describe(message))
    const hash = blake2b(message, { dkLen: 32 })
    return curve === SECP256K1
      ? secp256k1.sign(hash, secp256k1Key(path).privateKey, { prehash: false, format: 'der' })
      : ed25519.sign(hash, ed25519Key(path))
  }

  return answerCommands(0x80, {
    0: () => Uint8Array.of(0, ...version.split('.').map(Number)),
    2: getKey,
    async 3(apdu) {
      await confirm('Verify address', [addressAt(readBytes(apdu.data).path(), apdu.p2)])
      return getKey(apdu)
    },
    4: joinParts(
      (received, { p1, p2 }) => (p1 === LAST ? signWhole(received, p2) : undefined),
      ({ p1 }) => p1 === 0,
    ),
  })
}

const OPERATION = 3

async function describe(message: Uint8Array): Promise<string[]> {
  if (message[0] !== OPERATION) return [`Message ${bytesToHex(message)}`]
  const { localForger } = await import('@taquito/local-forging')
  const { contents } = await localForger.parse(bytesToHex(message.slice(1))).catch(() => {
    throw new StatusError(StatusCodes.INCORRECT_DATA)
  })
  return contents.flatMap(({ kind, ...fields }) => [
    kind,
    ...Object.entries(fields).map(
      ([name, value]) => `${name} ${typeof value === 'string' ? value : JSON.stringify(value)}`,
    ),
  ])
}
