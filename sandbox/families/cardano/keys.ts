import { ed25519 } from '@noble/curves/ed25519.js'
import { bytesToNumberLE, concatBytes, numberToBytesLE } from '@noble/curves/utils.js'
import { hmac } from '@noble/hashes/hmac.js'
import { pbkdf2 } from '@noble/hashes/pbkdf2.js'
import { sha512 } from '@noble/hashes/sha2.js'
import { mnemonicToEntropy } from '@scure/bip39'
import { wordlist } from '@scure/bip39/wordlists/english.js'
import { TEST_MNEMONIC } from '../../device/test-keys.ts'

/** Two halves of a private key and the chain code, of 32 bytes each. */
type Node = { left: Uint8Array; right: Uint8Array; chainCode: Uint8Array }

const HARDENED = 0x80000000
const { Point } = ed25519

const root = makeRoot(mnemonicToEntropy(TEST_MNEMONIC, wordlist))

function makeRoot(entropy: Uint8Array): Node {
  const bytes = pbkdf2(sha512, '', entropy, { c: 4096, dkLen: 96 })
  const left = bytes.slice(0, 32)
  left[0] = (left[0] ?? 0) & 0xf8
  left[31] = ((left[31] ?? 0) & 0x1f) | 0x40
  return { left, right: bytes.slice(32, 64), chainCode: bytes.slice(64) }
}

/** The key at a path of numbers, hardened levels with the top bit set. */
export function cardanoKey(path: number[]) {
  const node = path.reduce(deriveChild, root)
  const publicKey = publicKeyOf(node)
  return {
    publicKey,
    chainCode: node.chainCode,
    sign: (message: Uint8Array) => sign(node, message),
  }
}

function deriveChild(parent: Node, index: number): Node {
  const { left, right, chainCode } = parent
  const isHardened = index >= HARDENED
  const number = numberToBytesLE(index, 4)
  const secret = isHardened ? [left, right] : [publicKeyOf(parent)]
  const hash = (kind: number) =>
    hmac(
      sha512,
      chainCode,
      concatBytes(Uint8Array.of(isHardened ? kind : kind + 2), ...secret, number),
    )
  const z = hash(0)
  const newLeft = bytesToNumberLE(left) + 8n * bytesToNumberLE(z.slice(0, 28))
  const newRight = (bytesToNumberLE(right) + bytesToNumberLE(z.slice(32))) % 2n ** 256n
  return {
    left: numberToBytesLE(newLeft, 32),
    right: numberToBytesLE(newRight, 32),
    chainCode: hash(1).slice(32),
  }
}

const toScalar = (bytes: Uint8Array) => bytesToNumberLE(bytes) % Point.Fn.ORDER

const publicKeyOf = ({ left }: Node) => Point.BASE.multiply(toScalar(left)).toBytes()

/** As Ed25519 does, but with a key that was derived and not hashed. */
function sign(node: Node, message: Uint8Array): Uint8Array {
  const nonce = toScalar(sha512(concatBytes(node.right, message)))
  const commitment = Point.BASE.multiply(nonce).toBytes()
  const challenge = toScalar(sha512(concatBytes(commitment, publicKeyOf(node), message)))
  const answer = (nonce + challenge * toScalar(node.left)) % Point.Fn.ORDER
  return concatBytes(commitment, numberToBytesLE(answer, 32))
}
