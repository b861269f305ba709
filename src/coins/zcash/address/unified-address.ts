import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { bech32m } from '@scure/base'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { ByteWriter } from '#coins/bitcoin/bytes/byte-writer.ts'
import type { ZcashNetwork } from '../network.ts'
import { f4jumble, f4jumbleInverse } from './f4jumble.ts'

/** One way to pay the owner of an address. */
export type Receiver = { type: number; data: Uint8Array }

/** What a receiver's type number means (ZIP 316), and how long its data is. */
export const ReceiverType = { P2PKH: 0, P2SH: 1, SAPLING: 2, ORCHARD: 3 } as const
const lengths: Partial<Record<number, number>> = { 0: 20, 1: 20, 2: 43, 3: 43 }

const prefixes: Record<ZcashNetwork, string> = { mainnet: 'u', testnet: 'utest' }
const PADDING = 16
/** Shorter texts could not be mixed safely, longer ones nobody needs. */
const SHORTEST = 48
const LONGEST = 4_194_368

/** Nothing when the text is no unified address of the network. */
export function decodeUnifiedAddress(
  address: string,
  network: ZcashNetwork,
): Receiver[] | undefined {
  const prefix = prefixes[network]
  const decoded = bech32m.decodeUnsafe(address, false)
  if (decoded?.prefix !== prefix) return undefined
  const jumbled = bech32m.fromWordsUnsafe(decoded.words)
  if (!jumbled || jumbled.length < SHORTEST || jumbled.length > LONGEST) return undefined
  const bytes = f4jumbleInverse(jumbled)
  const padding = bytes.slice(-PADDING)
  const isPadded = padForPrefix(prefix).every((byte, index) => byte === padding[index])
  return isPadded ? readReceivers(bytes.slice(0, -PADDING)) : undefined
}

export function encodeUnifiedAddress(receivers: Receiver[], network: ZcashNetwork): string {
  const prefix = prefixes[network]
  const writer = new ByteWriter()
  for (const { type, data } of receivers) writer.writeVarInt(type).writeVarSlice(data)
  const bytes = concatBytes(writer.buffer(), padForPrefix(prefix))
  return bech32m.encode(prefix, bech32m.toWords(f4jumble(bytes)), false)
}

function padForPrefix(prefix: string): Uint8Array {
  const padding = new Uint8Array(PADDING)
  padding.set(utf8ToBytes(prefix))
  return padding
}

/** Nothing when they are not as the standard asks: each type once, in order, and one not for all to see. */
function readReceivers(bytes: Uint8Array): Receiver[] | undefined {
  const receivers: Receiver[] = []
  try {
    const reader = new ByteReader(bytes)
    while (reader.available > 0) {
      receivers.push({ type: reader.readVarInt(), data: reader.readVarSlice() })
    }
  } catch {
    return undefined // a length that reaches past the end
  }
  const isOrdered = receivers.every(({ type }, index) => type > (receivers[index - 1]?.type ?? -1))
  const isComplete = receivers.every(
    ({ type, data }) => data.length === (lengths[type] ?? data.length),
  )
  const transparent = receivers.filter(({ type }) => type <= ReceiverType.P2SH).length
  const isValid = isOrdered && isComplete && transparent < 2 && receivers.length > transparent
  return isValid ? receivers : undefined
}
