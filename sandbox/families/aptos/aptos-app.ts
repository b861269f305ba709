import { ed25519 } from '@noble/curves/ed25519.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { answerCommands } from '../../device/answer-commands.ts'
import { readBytes, withLength } from '../../device/bytes.ts'
import {
  type AppContext,
  type AppRun,
  type DeviceApp,
  StatusError,
} from '../../device/device-app.ts'
import { ed25519Key } from '../../device/test-keys.ts'
import { addressOf, publicKeyAt } from './keys.ts'
import { describeArguments } from './run.ts'

const MORE_FOLLOWS = 0x80

export const aptosApp: DeviceApp = {
  name: 'Aptos',
  version: '0.6.14',
  currencyId: 'aptos',
  addressAt: path => addressOf(publicKeyAt(path)),
  open: runAptosApp,
}

function runAptosApp({ confirm, version }: AppContext): AppRun {
  /** What is being signed: the path comes first and alone. */
  let signing: { path: number[]; message: Uint8Array; parts: number } | undefined

  async function getAddress({ p1, data }: Apdu) {
    const publicKey = publicKeyAt(readBytes(data).path())
    if (p1 === 1) await confirm('Verify address', [addressOf(publicKey)])
    const key = withLength(concatBytes(Uint8Array.of(4), publicKey))
    return concatBytes(key, withLength(new Uint8Array(32)))
  }

  function sign({ p1, p2, data }: Apdu) {
    if (p1 === 0) {
      signing = { path: readBytes(data).path(), message: new Uint8Array(), parts: 0 }
      return undefined
    }
    if (signing?.parts !== p1 - 1) throw new StatusError(StatusCodes.SW_BAD_STATE)
    const { path, message } = signing
    signing = { path, message: concatBytes(message, data), parts: p1 }
    if (p2 === MORE_FOLLOWS) return undefined
    const whole = signing.message
    signing = undefined
    return signWhole(path, whole)
  }

  async function signWhole(path: number[], message: Uint8Array) {
    const { readRaw, SIGNING_PREFIX } = await import('./read-transaction.ts')
    if (Buffer.compare(message.slice(0, 32), SIGNING_PREFIX) !== 0) {
      throw new StatusError(StatusCodes.INCORRECT_DATA)
    }
    const { call, maxGas, gasPrice } = readRaw(message.slice(32))
    const lines = [call.function, ...call.typeArguments, ...describeArguments(call).map(String)]
    await confirm('Sign transaction', [...lines, `Fee at most ${maxGas * gasPrice}`])
    return withLength(ed25519.sign(message, ed25519Key(path)))
  }

  return answerCommands(0x5b, {
    3: () => Uint8Array.from(version.split('.').map(Number)),
    5: getAddress,
    6: sign,
  })
}
