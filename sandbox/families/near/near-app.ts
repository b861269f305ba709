import { ed25519 } from '@noble/curves/ed25519.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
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
import { readTransaction } from './read-transaction.ts'

const LEVELS = 5
const LAST_PART = 0x80

export const addressAt = (path: number[]): string =>
  bytesToHex(ed25519.getPublicKey(ed25519Key(path)))

export const nearApp: DeviceApp = {
  name: 'NEAR',
  version: '2.4.0',
  currencyId: 'near',
  addressAt,
  open: runNearApp,
}

function runNearApp({ confirm }: AppContext): AppRun {
  const readPath = (reader: ReturnType<typeof readBytes>) =>
    Array.from({ length: LEVELS }, () => reader.number(4))

  async function signWhole(request: Uint8Array) {
    const reader = readBytes(request)
    const path = readPath(reader)
    const transaction = reader.rest()
    const { receiverId, method = 'transfer', amount } = readTransaction(transaction)
    await confirm('Sign transaction', [method, receiverId, writeCoins('near', amount)])
    return ed25519.sign(sha256(transaction), ed25519Key(path))
  }

  const answer = answerCommands(0x80, {
    2: joinParts(
      (received, { p1 }) => (p1 === LAST_PART ? signWhole(received) : undefined),
      // Parts have no numbers: whatever comes after the last one begins anew.
      () => isWhole,
    ),
    4: ({ data }) => ed25519.getPublicKey(ed25519Key(readPath(readBytes(data)))),
    async 5({ data }) {
      await confirm('Verify address', [addressAt(readPath(readBytes(data)))])
      return undefined
    },
  })
  let isWhole = true
  return (apdu: Apdu) => {
    if (apdu.p2 !== 0x57) throw new StatusError(StatusCodes.INCORRECT_P1_P2)
    const reply = answer(apdu)
    isWhole = apdu.ins !== 2 || apdu.p1 === LAST_PART
    return reply
  }
}
