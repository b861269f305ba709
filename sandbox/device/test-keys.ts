import { hmac } from '@noble/hashes/hmac.js'
import { sha512 } from '@noble/hashes/sha2.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { HDKey } from '@scure/bip32'
import { mnemonicToSeedSync } from '@scure/bip39'

/** The first phrase of the BIP-39 test vectors: everybody knows its keys. */
export const TEST_MNEMONIC = `${'abandon '.repeat(11)}about`

const seed = mnemonicToSeedSync(TEST_MNEMONIC)
const secp256k1Root = HDKey.fromMasterSeed(seed)

const HARDENED = 0x80000000

/** The BIP-32 key at a path of numbers, hardened levels with the top bit set. */
export function secp256k1Key(path: number[]): { privateKey: Uint8Array; node: HDKey } {
  const node = path.reduce((parent, level) => parent.deriveChild(level), secp256k1Root)
  if (!node.privateKey) throw new Error('a private root has private children')
  return { privateKey: node.privateKey, node }
}

/** The SLIP-10 private key for ed25519, which knows hardened levels only. */
export function ed25519Key(path: number[]): Uint8Array {
  let node = hmac(sha512, utf8ToBytes('ed25519 seed'), seed)
  for (const level of path) {
    const index = new Uint8Array(4)
    new DataView(index.buffer).setUint32(0, (level | HARDENED) >>> 0)
    node = hmac(sha512, node.slice(32), concatBytes(Uint8Array.of(0), node.slice(0, 32), index))
  }
  return node.slice(0, 32)
}
