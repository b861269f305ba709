import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { encodeVarint } from '../../bytes/varint.ts'
import { MerkleTree } from './merkle-tree.ts'

/** A map of which the device knows two roots and asks for single entries. */
export class MerkleCommittedMap {
  readonly keys: Uint8Array[]
  readonly values: Uint8Array[]
  /** The count of entries, the root of the keys and that of the values. */
  readonly commitment: Uint8Array

  constructor(keys: Uint8Array[], values: Uint8Array[]) {
    if (keys.length !== values.length)
      throw new Error('keys and values should have the same length')
    const names = keys.map(key => bytesToHex(key))
    if (names.some((name, index) => index > 0 && name <= (names[index - 1] ?? '')))
      throw new Error('keys must be in strictly increasing order')
    this.keys = keys
    this.values = values
    const roots = [keys, values].map(elements => MerkleTree.fromElements(elements).getRoot())
    this.commitment = concatBytes(encodeVarint(keys.length), ...roots)
  }
}
