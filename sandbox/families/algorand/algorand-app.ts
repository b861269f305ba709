import { ed25519 } from '@noble/curves/ed25519.js'
import { decodeUnsignedTransaction, encodeAddress, type Transaction } from 'algosdk'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { answerCommands, joinParts } from '../../device/answer-commands.ts'
import { readBytes } from '../../device/bytes.ts'
import {
  type AppContext,
  type AppRun,
  type DeviceApp,
  StatusError,
} from '../../device/device-app.ts'
import { ed25519Key } from '../../device/test-keys.ts'
import { writeCoins } from '../../device/write-coins.ts'

const HARDENED = 0x80000000
const FIRST_PART = 0x01
const MORE_FOLLOWS = 0x80
const SHOW = 0x80

/** Of an account's number, which is hardened. */
function keyOf(account: number): Uint8Array {
  if (account < HARDENED) throw new StatusError(StatusCodes.INCORRECT_DATA)
  return ed25519Key([44 + HARDENED, 283 + HARDENED, account, 0, 0])
}
const publicKeyOf = (account: number) => ed25519.getPublicKey(keyOf(account))

export const addressAt = (index: number): string => encodeAddress(publicKeyOf(index + HARDENED))

export const algorandApp: DeviceApp = {
  name: 'Algorand',
  version: '2.1.12',
  currencyId: 'algorand',
  addressAt: ([, , account = 0]) => encodeAddress(publicKeyOf(account)),
  open: runAlgorandApp,
}

function runAlgorandApp({ confirm }: AppContext): AppRun {
  async function signWhole(request: Uint8Array) {
    const reader = readBytes(request)
    const account = reader.number(4)
    const transaction = decodeUnsignedTransaction(reader.rest())
    await confirm('Sign transaction', review(transaction))
    return ed25519.sign(transaction.bytesToSign(), keyOf(account))
  }

  return answerCommands(0x80, {
    async 3({ p1, data }) {
      const publicKey = publicKeyOf(readBytes(data).number(4))
      if (p1 === SHOW) await confirm('Verify address', [encodeAddress(publicKey)])
      return publicKey
    },
    8: joinParts(
      (received, { p2 }) => (p2 === MORE_FOLLOWS ? undefined : signWhole(received)),
      ({ p1 }) => p1 === FIRST_PART,
    ),
  })
}

function review({ payment, assetTransfer, fee, note }: Transaction): string[] {
  const { receiver, amount } = payment ?? assetTransfer ?? {}
  return [
    payment ? 'Payment' : 'Asset xfer',
    `Fee ${writeCoins('algorand', fee)}`,
    ...(assetTransfer ? [`Asset ID ${assetTransfer.assetIndex}`] : []),
    `Receiver ${receiver}`,
    `Amount ${payment ? writeCoins('algorand', payment.amount) : amount}`,
    ...(note.length > 0 ? [`Note ${note.length} bytes`] : []),
  ]
}
