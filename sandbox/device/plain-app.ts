import { concatBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { answerCommands, joinParts } from './answer-commands.ts'
import { readBytes, withLength } from './bytes.ts'
import { type AppContext, type AppRun, type DeviceApp, StatusError } from './device-app.ts'

const CLASS = 0xe0
const GET_ADDRESS = 0x02
const SIGN = 0x04
const GET_CONFIGURATION = 0x06
const LATER_PART = 0x01
const MORE_FOLLOWS = 0x80

type PlainApp = Omit<DeviceApp, 'open'> & {
  /** The only second parameter that the app takes. */
  p2?: number
  publicKeyAt(path: number[]): Uint8Array
  addressOf(publicKey: Uint8Array): string
  /** The lines that the device shows before it signs. */
  review(transaction: Uint8Array): string[]
  sign(path: number[], transaction: Uint8Array): Uint8Array
}

/** The device's side of `createPlainSigner`. */
export function createPlainApp(app: PlainApp): DeviceApp {
  const { p2 = 0, publicKeyAt, addressOf, review, sign, ...description } = app

  async function getAddress({ confirm }: AppContext, { p1, data }: Apdu) {
    const publicKey = publicKeyAt(readBytes(data).path())
    const address = addressOf(publicKey)
    if (p1 === 1) await confirm('Verify address', [address])
    return concatBytes(withLength(publicKey), withLength(address))
  }

  async function signWhole({ confirm }: AppContext, received: Uint8Array) {
    const reader = readBytes(received)
    const path = reader.path()
    const transaction = reader.rest()
    await confirm('Sign transaction', review(transaction))
    return sign(path, transaction)
  }

  const withCheckedP2 =
    (answer: AppRun): AppRun =>
    apdu => {
      if (apdu.p2 !== p2) throw new StatusError(StatusCodes.INCORRECT_P1_P2)
      return answer(apdu)
    }

  return {
    ...description,
    addressAt: path => addressOf(publicKeyAt(path)),
    open: context =>
      answerCommands(CLASS, {
        [GET_ADDRESS]: withCheckedP2(apdu => getAddress(context, apdu)),
        [SIGN]: withCheckedP2(
          joinParts(
            (received, { p1 }) => (p1 & MORE_FOLLOWS ? undefined : signWhole(context, received)),
            ({ p1 }) => !(p1 & LATER_PART),
          ),
        ),
        [GET_CONFIGURATION]: () => Uint8Array.of(0, ...context.version.split('.').map(Number)),
      }),
  }
}
