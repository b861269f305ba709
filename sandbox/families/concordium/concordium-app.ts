import { ed25519 } from '@noble/curves/ed25519.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { answerCommands, joinParts } from '../../device/answer-commands.ts'
import { readBytes } from '../../device/bytes.ts'
import { type AppContext, type DeviceApp, StatusError } from '../../device/device-app.ts'
import { ed25519Key } from '../../device/test-keys.ts'
import { readPayment } from './read-transaction.ts'

export const publicKeyAt = (path: number[]): string =>
  bytesToHex(ed25519.getPublicKey(ed25519Key(path)))

const sign = (path: number[], message: Uint8Array) =>
  ed25519.sign(sha256(message), ed25519Key(path))

const FEE_LENGTH = 8

export const concordiumApp: DeviceApp = {
  name: 'Concordium',
  version: '5.6.0',
  currencyId: 'concordium',
  open: context => {
    /** The fee stands behind the first part, which is `headLength` bytes long without the path. */
    const signPayment = (received: Uint8Array, findHeadLength: (rest: Uint8Array) => number) => {
      const reader = readBytes(received)
      const path = reader.path()
      const rest = reader.rest()
      const length = findHeadLength(rest)
      const fee = readBytes(rest.slice(length)).number(FEE_LENGTH)
      const transaction = concatBytes(rest.slice(0, length), rest.slice(length + FEE_LENGTH))
      return approvePayment(context, path, transaction, fee)
    }

    return answerCommands(0xe0, {
      async 1({ p1, data }) {
        const key = publicKeyAt(readBytes(data).path())
        if (p1 === 0) await context.confirm('Verify key', [key])
        return hexToBytes(key)
      },
      2: ({ data }) => signPayment(data, rest => rest.length - FEE_LENGTH),
      4: signCredential(context),
      39: joinParts(
        (received, { p1 }) => {
          const { length } = received
          if (p1 === 0) return undefined
          const operationsAt = (rest: Uint8Array) => 62 + (rest[61] ?? 0) + 4
          const rest = received.slice(1 + 4 * (received[0] ?? 0))
          const at = operationsAt(rest)
          const expected = readBytes(rest.slice(at - 4)).number(4)
          const isWhole = length === 1 + 4 * (received[0] ?? 0) + at + FEE_LENGTH + expected
          return isWhole ? signPayment(received, operationsAt) : undefined
        },
        ({ p1 }) => p1 === 0,
      ),
      50: joinParts(
        (received, { p1 }) => (p1 === 3 ? signPayment(received, () => 95) : undefined),
        ({ p1 }) => p1 === 1,
      ),
    })
  },
}

async function approvePayment(
  { confirm }: AppContext,
  path: number[],
  transaction: Uint8Array,
  fee: number,
) {
  const { recipient, amount, memo, tokenId } = readPayment(transaction)
  await confirm('Sign transaction', [
    `Amount ${amount} ${tokenId ?? 'µCCD'}`,
    `To ${recipient}`,
    ...(memo ? [`Memo ${memo}`] : []),
    `Fee at most ${fee} µCCD`,
  ])
  return sign(path, transaction)
}

const step = { path: 0x0a, key: 1, proofLength: 7, newAccount: 9 }

/** All that comes is signed, but for the path and the length of the proofs. */
function signCredential({ confirm }: AppContext) {
  let path: number[] | undefined
  let parts: Uint8Array[] = []
  let keys: string[] = []
  return async ({ p1, data }: { p1: number; data: Uint8Array }) => {
    if (p1 === step.path) {
      path = readBytes(data).path()
      parts = []
      keys = []
      return undefined
    }
    if (!path) throw new StatusError(StatusCodes.SW_BAD_STATE)
    if (p1 !== step.proofLength) parts.push(data)
    if (p1 === step.key) keys.push(bytesToHex(data.slice(2)))
    if (p1 !== step.newAccount) return undefined
    await confirm('Create account', keys)
    return sign(path, concatBytes(...parts))
  }
}
