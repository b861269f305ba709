import { pbkdf2Sync } from 'node:crypto'
import { hmac } from '@noble/hashes/hmac.js'
import { sha512 } from '@noble/hashes/sha2.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { HDKey } from '@scure/bip32'

/** The first phrase of the BIP-39 test vectors: everybody knows its keys. */
export const TEST_MNEMONIC = `${'abandon '.repeat(11)}about`

const seed = new Uint8Array(pbkdf2Sync(TEST_MNEMONIC, 'mnemonic', 2048, 64, 'sha512'))
/** Deriving takes its time, and the device is asked for the same few keys all day. */
const secp256k1Nodes = new Map([['', HDKey.fromMasterSeed(seed)]])

const HARDENED = 0x80000000

/** The BIP-32 key at a path of numbers, hardened levels with the top bit set. */
export function secp256k1Key(path: number[]): { privateKey: Uint8Array; node: HDKey } {
  const node = secp256k1Node(path)
  if (!node.privateKey) throw new Error('a private root has private children')
  return { privateKey: node.privateKey, node }
}

function secp256k1Node(path: number[]): HDKey {
  const name = path.join()
  const node =
    secp256k1Nodes.get(name) ?? secp256k1Node(path.slice(0, -1)).deriveChild(path.at(-1) ?? 0)
  secp256k1Nodes.set(name, node)
  return node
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
