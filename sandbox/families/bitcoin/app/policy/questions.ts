import { equalBytes } from '@noble/curves/utils.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { encodeVarint } from '#coins/bitcoin/bytes/varint.ts'
import { DeviceQuestion } from '#coins/bitcoin/device-app/device-codes.ts'
import type { PsbtMap } from '#coins/bitcoin/psbt/psbt-maps.ts'
import { requireData } from '../bitcoin-app.ts'

/** Yields questions to the wallet and takes its answers, none of which it believes unchecked. */
export type Asking<Result> = Generator<Uint8Array, Result, Uint8Array>

/** The same for a request that also waits for the person, and whose result is the last answer. */
export type Exchange = AsyncGenerator<Uint8Array, Uint8Array, Uint8Array>

/** A list of which the device knows only how long it is and the root of its Merkle tree. */
export type ListCommitment = { size: number; root: Uint8Array }

const ROOT_LENGTH = 32
/** What is hashed begins with one of these, so that no inner node passes for an element. */
const LEAF = 0x00
const INNER_NODE = 0x01

export function readListCommitment(reader: ByteReader): ListCommitment {
  return { size: reader.readVarInt(), root: reader.readSlice(ROOT_LENGTH) }
}

export function* askPreimage(hash: Uint8Array): Asking<Uint8Array> {
  const answer = new ByteReader(yield Uint8Array.of(DeviceQuestion.GET_PREIMAGE, 0, ...hash))
  const size = answer.readVarInt()
  const preimage = yield* askForRest(answer.readVarSlice(), size)
  requireData(equalBytes(sha256(preimage), hash))
  return preimage
}

export function* askList({ size, root }: ListCommitment): Asking<Uint8Array[]> {
  const elements: Uint8Array[] = []
  while (elements.length < size) elements.push(yield* askElement(root, size, elements.length))
  return elements
}

/** The commitment: how many entries there are, the root of the keys and that of the values. */
export function* askMap(commitment: ByteReader): Asking<PsbtMap> {
  const keys = readListCommitment(commitment)
  const values = { ...keys, root: commitment.readSlice(ROOT_LENGTH) }
  const names = (yield* askList(keys)).map(bytesToHex)
  requireData(names.every((name, index) => index === 0 || name > (names[index - 1] ?? '')))
  const contents = yield* askList(values)
  return new Map(contents.map((value, index) => [names[index] ?? '', value]))
}

function* askElement(root: Uint8Array, size: number, index: number): Asking<Uint8Array> {
  const position = concatBytes(encodeVarint(size), encodeVarint(index))
  const question = Uint8Array.of(DeviceQuestion.GET_MERKLE_LEAF_PROOF, ...root, ...position)
  const answer = new ByteReader(yield question)
  const leafHash = answer.readSlice(ROOT_LENGTH)
  const proofLength = answer.readUInt8() * ROOT_LENGTH
  const firstHashes = answer.readSlice(answer.readUInt8() * ROOT_LENGTH)
  const proof = new ByteReader(yield* askForRest(firstHashes, proofLength))
  requireData(equalBytes(climbToRoot(leafHash, index, size, proof), root))
  requireData(proof.available === 0)
  const leaf = yield* askPreimage(leafHash)
  requireData(leaf[0] === LEAF)
  return leaf.slice(1)
}

/** Trees are split at the largest power of two below their size (RFC 6962). */
function climbToRoot(
  leafHash: Uint8Array,
  index: number,
  size: number,
  proof: ByteReader,
): Uint8Array {
  if (size === 1) return leafHash
  const split = 2 ** Math.floor(Math.log2(size - 1))
  const isLeft = index < split
  const own = isLeft
    ? climbToRoot(leafHash, index, split, proof)
    : climbToRoot(leafHash, index - split, size - split, proof)
  // The hashes of a proof begin beside the leaf.
  const sibling = proof.readSlice(ROOT_LENGTH)
  const children = isLeft ? [own, sibling] : [sibling, own]
  return sha256(concatBytes(Uint8Array.of(INNER_NODE), ...children))
}

/** What does not fit into one answer is asked for in pieces. */
function* askForRest(start: Uint8Array, length: number): Asking<Uint8Array> {
  let bytes = start
  while (bytes.length < length) {
    const answer = new ByteReader(yield Uint8Array.of(DeviceQuestion.GET_MORE_ELEMENTS))
    const more = answer.readSlice(answer.readUInt8() * answer.readUInt8())
    requireData(more.length > 0)
    bytes = concatBytes(bytes, more)
  }
  requireData(bytes.length === length)
  return bytes
}
