import { secp256k1 } from '@noble/curves/secp256k1.js'
import { ripemd160 } from '@noble/hashes/legacy.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { keccak_256 } from '@noble/hashes/sha3.js'
import { hexToBytes } from '@noble/hashes/utils.js'
import { bech32 } from '@scure/base'
import { getCosmosChain } from './config.ts'

/** Of accounts, and of contracts and multisignature accounts. */
const LENGTHS = [20, 32]

export const isCosmosAddress = (address: string, currencyId: string): boolean =>
  hasPrefix(address, getCosmosChain(currencyId).prefix)

export const isValidatorAddress = (address: string, currencyId: string): boolean =>
  hasPrefix(address, `${getCosmosChain(currencyId).prefix}valoper`)

function hasPrefix(address: string, prefix: string): boolean {
  const decoded = bech32.decodeUnsafe(address as `${string}1${string}`)
  const bytes = decoded && bech32.fromWordsUnsafe(decoded.words)
  // In capitals it is valid, too, but the chain's messages know only one spelling.
  return (
    decoded?.prefix === prefix &&
    !!bytes &&
    LENGTHS.includes(bytes.length) &&
    !/[A-Z]/.test(address)
  )
}

const USUAL_KEY_TYPE = '/cosmos.crypto.secp256k1.PubKey'

/** What the chain calls the key, which its address tells. Nothing when the two do not belong together. */
export function findKeyType(
  publicKey: string,
  address: string,
  currencyId: string,
): string | undefined {
  const { ethereumKeyType } = getCosmosChain(currencyId)
  const key = hexToBytes(publicKey)
  return [USUAL_KEY_TYPE, ethereumKeyType].find(
    type => type && toAddress(key, type, currencyId) === address,
  )
}

/** Of the account that signs with the key. Nothing for keys that no device has. */
export function toAddress(key: Uint8Array, keyType: string, currencyId: string) {
  const hash = hashKey(key, keyType)
  return hash && bech32.encode(getCosmosChain(currencyId).prefix, bech32.toWords(hash))
}

function hashKey(key: Uint8Array, keyType: string): Uint8Array | undefined {
  if (keyType === USUAL_KEY_TYPE) return ripemd160(sha256(key))
  if (!keyType.includes('ethsecp256k1')) return undefined
  const whole = secp256k1.Point.fromBytes(key).toBytes(false)
  return keccak_256(whole.slice(1)).slice(-20)
}
