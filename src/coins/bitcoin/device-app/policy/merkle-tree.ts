import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes } from '@noble/hashes/utils.js'

type MerkleNode =
  | { hash: Uint8Array; size: 1 }
  | { hash: Uint8Array; size: number; left: MerkleNode; right: MerkleNode }

// Leaves and inner nodes begin with different bytes, so that neither can pass as the other.
const LEAF = Uint8Array.of(0x00)
const INNER_NODE = Uint8Array.of(0x01)
const EMPTY_ROOT = new Uint8Array(32)

/** The bytes whose hash stands for an element in a tree. */
export function toLeafPreimage(element: Uint8Array): Uint8Array {
  return concatBytes(LEAF, element)
}

export function hashLeaf(element: Uint8Array): Uint8Array {
  return sha256(toLeafPreimage(element))
}

/** The tree of RFC 6962, save for the root of an empty one. */
export class MerkleTree {
  private readonly leaves: Uint8Array[]
  private readonly root?: MerkleNode

  constructor(leafHashes: Uint8Array[]) {
    this.leaves = leafHashes
    if (leafHashes.length > 0) this.root = buildTree(leafHashes)
  }

  static fromElements(elements: Uint8Array[]): MerkleTree {
    return new MerkleTree(elements.map(hashLeaf))
  }

  size(): number {
    return this.leaves.length
  }

  getRoot(): Uint8Array {
    return this.root?.hash ?? EMPTY_ROOT
  }

  getLeaves(): Uint8Array[] {
    return this.leaves
  }

  getLeafHash(index: number): Uint8Array {
    const hash = this.leaves[index]
    if (!hash) throw new RangeError('Index out of bounds')
    return hash
  }

  /** The hashes that lead from a leaf up to the root. */
  getProof(index: number): Uint8Array[] {
    if (!this.root || index >= this.leaves.length) throw new RangeError('Index out of bounds')
    return proveLeaf(this.root, index)
  }
}

function buildTree(leafHashes: Uint8Array[]): MerkleNode {
  const size = leafHashes.length
  const [hash] = leafHashes
  if (size === 1 && hash) return { hash, size }
  const split = largestPowerOfTwoBelow(size)
  const left = buildTree(leafHashes.slice(0, split))
  const right = buildTree(leafHashes.slice(split))
  return { hash: sha256(concatBytes(INNER_NODE, left.hash, right.hash)), size, left, right }
}

function proveLeaf(node: MerkleNode, index: number): Uint8Array[] {
  if (!('left' in node)) return []
  const { left, right } = node
  return index < left.size
    ? [...proveLeaf(left, index), right.hash]
    : [...proveLeaf(right, index - left.size), left.hash]
}

function largestPowerOfTwoBelow(size: number): number {
  return 2 ** Math.floor(Math.log2(size - 1))
}
