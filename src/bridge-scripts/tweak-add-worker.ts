import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'

type Id = string | number
export type TweakAddRequest = { id: Id; publicKey?: string; tweak?: string }
export type TweakAddAnswer = { id: Id; response: string } | { id: Id; error: string }

/** P + t·G for a point in any encoding, compressed. */
export function publicKeyTweakAdd(publicKey: Uint8Array, tweak: Uint8Array): Uint8Array {
  const { Point } = secp256k1
  if (tweak.length !== 32) throw new Error('the tweak must have 32 bytes')
  const scalar = BigInt(`0x${bytesToHex(tweak)}`)
  const point = Point.fromBytes(publicKey)
  const sum = scalar === 0n ? point : point.add(Point.BASE.multiply(scalar))
  return sum.toBytes(true) // refuses the point at infinity
}

export function answerTweakAdd({ id, publicKey, tweak }: TweakAddRequest): TweakAddAnswer {
  if (!publicKey || !tweak) return { id, response: 'pong' }
  try {
    const sum = publicKeyTweakAdd(hexToBytes(publicKey), hexToBytes(tweak))
    return { id, response: bytesToHex(sum) }
  } catch (error) {
    return { id, error: error instanceof Error ? error.message : String(error) }
  }
}

// Only a worker has an `importScripts`: elsewhere the module just exports its functions.
if ('importScripts' in globalThis) {
  addEventListener('message', ({ data }: MessageEvent<TweakAddRequest>) => {
    postMessage(answerTweakAdd(data))
  })
}
