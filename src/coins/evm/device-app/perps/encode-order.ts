import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { numberToBytes } from 'viem'

/** An order as the exchange takes it. Amounts are decimal texts. */
export type OrderAction = {
  /** The asset, by its number. */
  a: number
  /** Buys; otherwise sells. */
  b: boolean
  p: string
  s: string
  /** Only makes a position smaller. */
  r: boolean
  t: OrderType
  /** The client's own id for it. */
  c?: string
}
type OrderType =
  | { limit: { tif: string } }
  | { trigger: { isMarket: boolean; triggerPx: string; tpsl: 'tp' | 'sl' } }

// The tags are the app's. How it wants texts and flags is written down nowhere: chosen freely, and
// never tried with a real device.

export function encodeOrderAction({ a, b, p, s, r, t, c }: OrderAction): Uint8Array {
  return concatBytes(
    encodeCompactUintTlv(0xe0, 'limit' in t ? 0 : 1),
    encodeCompactUintTlv(0xd1, a),
    encodeCompactUintTlv(0xe2, Number(b)),
    encodeText(0xe3, p),
    encodeText(0xe4, s),
    encodeCompactUintTlv(0xe5, Number(r)),
    encodeEntry(0xd7, encodeOrderType(t)),
    ...(c === undefined ? [] : [encodeText(0xee, c)]),
  )
}

const timesInForce = ['Alo', 'Ioc']

function encodeOrderType(type: OrderType): Uint8Array {
  if ('limit' in type) {
    const place = timesInForce.indexOf(type.limit.tif)
    return encodeCompactUintTlv(0xe6, place < 0 ? timesInForce.length : place)
  }
  const { isMarket, triggerPx, tpsl } = type.trigger
  return concatBytes(
    encodeCompactUintTlv(0xe7, Number(isMarket)),
    encodeText(0xe8, triggerPx),
    encodeCompactUintTlv(0xe9, tpsl === 'tp' ? 0 : 1),
  )
}

/** The value takes as few bytes as it can. */
export function encodeCompactUintTlv(tag: number, value: number): Uint8Array {
  if (!Number.isInteger(value) || value < 0)
    throw new Error(`Expected non-negative integer, got ${value}`)
  if (!Number.isSafeInteger(value)) throw new Error(`Value ${value} is not a safe integer`)
  return encodeEntry(tag, numberToBytes(value))
}

const encodeText = (tag: number, text: string) => encodeEntry(tag, utf8ToBytes(text))

function encodeEntry(tag: number, value: Uint8Array): Uint8Array {
  return concatBytes(encodeDerLength(tag), encodeDerLength(value.length), value)
}

/** Tags above 127 are written in the same way. */
export function encodeDerLength(length: number): Uint8Array {
  if (length < 0x80) return Uint8Array.of(length)
  if (length <= 0xff) return Uint8Array.of(0x81, length)
  return Uint8Array.of(0x82, ...numberToBytes(length, { size: 2 }))
}
