import { blake2b } from '@noble/hashes/blake2.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { type AppContext, type AppRun, StatusError } from '../../device/device-app.ts'
import { SHIELDED_ADDRESS, VIEWING_KEY } from './native-library.js'

const NEXT = 0x80
const LAST = 0x01
const MOST_IN_A_REPLY = 255

type Bundle = { actions: { spendValue: number; value: number }[]; valueBalance: number }

/** What the app answers beside the commands of the older Bitcoin apps. Its codes are the sandbox's own. */
export function createPrivateCommands({ confirm }: AppContext): Record<number, AppRun> {
  let rest = new Uint8Array()
  let bundle: Bundle | undefined
  let parts: Uint8Array[] = []
  let isApproved = false

  const collect =
    (read: (parts: Uint8Array[]) => void): AppRun =>
    ({ p1, p2, data }) => {
      if (p1 !== NEXT) parts = []
      parts.push(data)
      isApproved = false
      if (p2 === LAST) read(parts)
      return undefined
    }
  const refuseItems = ([count = new Uint8Array(), ...items]: Uint8Array[]) => {
    // Only the private side of a payment is known here.
    if (count[0] !== 0 || items.length > 0) throw new StatusError(StatusCodes.INCORRECT_DATA)
  }
  return {
    80: ({ p1 }) => {
      if (p1 !== NEXT) rest = utf8ToBytes(VIEWING_KEY)
      const reply = rest.slice(0, MOST_IN_A_REPLY)
      rest = rest.slice(reply.length)
      return reply
    },
    81: async ({ p1 }) => {
      if (p1 === 1) await confirm('Verify private address', [SHIELDED_ADDRESS])
      const address = utf8ToBytes(SHIELDED_ADDRESS)
      return Uint8Array.of(0, address.length, ...address)
    },
    83: collect(refuseItems),
    84: collect(refuseItems),
    86: collect(refuseItems),
    88: collect(received => {
      bundle = readBundle(received)
    }),
    89: async ({ p2 }) => {
      if (!bundle?.actions[p2]) throw new StatusError(StatusCodes.SW_BAD_STATE)
      const { actions, valueBalance } = bundle
      const paid = actions.reduce((sum, { value }) => sum + value, 0)
      if (!isApproved)
        await confirm('Review private payment', [`${paid} zatoshis`, `Fees ${valueBalance}`])
      isApproved = true
      return blake2b(concatBytes(...parts, Uint8Array.of(p2)), { dkLen: 64 })
    },
    196: () => Uint8Array.of(0, 0, 3, 8, 0),
  }
}

/** Reads back all that the wallet has sent, and refuses it when a byte is missing or left over. */
export function readBundle([count = new Uint8Array(), ...parts]: Uint8Array[]): Bundle {
  const actions: Bundle['actions'] = []
  const reader = new ByteReader(concatBytes(...parts))
  for (let left = new ByteReader(count).readVarInt(); left > 0; left--) {
    reader.readSlice(32 + 32 + 32 + 43)
    const spendValue = reader.readUInt64()
    reader.readSlice(32 + 32 + 32)
    reader.readSlice(reader.readUInt8() * 4 + 32) // the path and the seed
    reader.readSlice(32 + 32 + 580 + 80 + 43)
    const value = reader.readUInt64()
    reader.readSlice(32 + 32)
    actions.push({ spendValue, value })
  }
  if (actions.length === 0) return { actions, valueBalance: 0 }
  reader.readUInt8()
  const amount = reader.readUInt64()
  const valueBalance = reader.readUInt8() === 1 ? -amount : amount
  reader.readSlice(32)
  if (reader.available > 0) throw new StatusError(StatusCodes.INCORRECT_DATA)
  return { actions, valueBalance }
}
