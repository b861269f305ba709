import { hexToBytes } from '@noble/hashes/utils.js'
import { bech32 } from '@scure/base'

const PREFIX = 'erd'
const KEY_LENGTH = 32

/** The public key that an address stands for. Nodes write it in small letters when they check a signature. */
export function readMultiversxAddress(address: string): Uint8Array | undefined {
  if (address !== address.toLowerCase()) return undefined
  const decoded = bech32.decodeUnsafe(address as `${string}1${string}`)
  const key = decoded?.prefix === PREFIX ? bech32.fromWordsUnsafe(decoded.words) : undefined
  return key?.length === KEY_LENGTH ? key : undefined
}

export const isValidMultiversxAddress = (address: string): boolean =>
  readMultiversxAddress(address) !== undefined

export const writeMultiversxAddress = (key: Uint8Array): string =>
  bech32.encode(PREFIX, bech32.toWords(key))

/** Contracts that the chain itself brings, staking providers among them: nobody has their keys. */
const systemContract = hexToBytes('00000000000000000001')

export const isSystemContract = (address: string): boolean =>
  systemContract.every((byte, index) => readMultiversxAddress(address)?.[index] === byte)

/** It issues all tokens. */
export const TOKEN_CONTRACT = writeMultiversxAddress(
  hexToBytes('000000000000000000010000000000000000000000000000000000000002ffff'),
)
