import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { utils } from 'tronweb'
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
import { addressOf, keyAt, publicKeyAt } from './keys.ts'
import { type ReadTransaction, readRaw } from './read-transaction.ts'

const CLASS = 0xe0
const LARGEST_PART = 250

export const tronApp: DeviceApp = {
  name: 'Tron',
  version: '0.8.0',
  currencyId: 'tron',
  addressAt: path => addressOf(publicKeyAt(path)),
  open: context =>
    answerCommands(CLASS, {
      2: apdu => getAddress(context, apdu),
      4: takeTransaction(context),
      8: joinParts(
        received => signMessage(context, received),
        ({ p1 }) => p1 === 0,
      ),
      6: () => Uint8Array.of(0x0f, ...context.version.split('.').map(Number)),
    }),
}

async function getAddress({ confirm }: AppContext, { p1, data }: Apdu) {
  const publicKey = publicKeyAt(readBytes(data).path())
  const address = addressOf(publicKey)
  if (p1 === 1) await confirm('Verify address', [address])
  return concatBytes(withLength(publicKey), withLength(address))
}

const FIRST = [0x10, 0x00]
const LATER = [0x80, 0x90]
const LAST = [0x10, 0x90, 0xa8, 0xa9]
/** Descriptions of tokens follow the transaction. */
const TOKENS = [0xa0, 0xa8, 0xa9]

function takeTransaction(context: AppContext): AppRun {
  const join = joinParts(
    (received, { p1 }) => (LAST.includes(p1) ? sign(context, received) : undefined),
    ({ p1 }) => FIRST.includes(p1),
  )
  return part => {
    const { p1, data } = part
    if (data.length > LARGEST_PART) throw new StatusError(StatusCodes.INCORRECT_LENGTH)
    if (TOKENS.includes(p1)) return join({ ...part, data: new Uint8Array() })
    if (![...FIRST, ...LATER].includes(p1)) throw new StatusError(StatusCodes.INCORRECT_P1_P2)
    return join(part)
  }
}

async function sign({ confirm }: AppContext, received: Uint8Array) {
  const reader = readBytes(received)
  const key = keyAt(reader.path())
  const raw = reader.rest()
  await confirm('Sign transaction', review(readRaw(bytesToHex(raw))))
  return signHash(key, sha256(raw))
}

function signHash(key: Uint8Array, hash: Uint8Array): Uint8Array {
  const options = { prehash: false, format: 'recovered' } as const
  const [parity = 0, ...rest] = secp256k1.sign(hash, key, options)
  return Uint8Array.of(...rest, parity)
}

/** Nothing until all of it has come. */
function signMessage({ confirm }: AppContext, received: Uint8Array) {
  const reader = readBytes(received)
  const path = reader.path()
  const length = reader.number(4)
  const message = reader.rest()
  if (message.length < length) return undefined
  const text = new TextDecoder().decode(message)
  const hash = hexToBytes(utils.message.hashMessage(text).slice(2))
  return confirm('Sign message', [text]).then(() => signHash(keyAt(path), hash))
}

function review({ type, value, call, memo }: ReadTransaction): string[] {
  const words = call ? { token: value.contract_address, ...call } : value
  const lines = Object.entries(words)
    .filter(([name, part]) => name !== 'owner_address' && part !== '')
    .map(([name, part]) => `${name}: ${typeof part === 'object' ? JSON.stringify(part) : part}`)
  return [type, ...lines, ...(memo ? [`Memo ${memo}`] : [])]
}
