import { hexToBytes } from '@noble/hashes/utils.js'
import type { PsbtMap, PsbtMaps } from '../../psbt/psbt-maps.ts'
import { MerkleCommittedMap } from './merkle-committed-map.ts'

export type PsbtWithCommitments = {
  global: MerkleCommittedMap
  inputs: MerkleCommittedMap[]
  outputs: MerkleCommittedMap[]
}

export function commitToPsbt({ global, inputs, outputs }: PsbtMaps): PsbtWithCommitments {
  return {
    global: commitToMap(global),
    inputs: inputs.map(commitToMap),
    outputs: outputs.map(commitToMap),
  }
}

function commitToMap(map: PsbtMap): MerkleCommittedMap {
  const entries = [...map].sort(([key], [other]) => (key < other ? -1 : 1))
  return new MerkleCommittedMap(
    entries.map(([key]) => hexToBytes(key)),
    entries.map(([, value]) => value),
  )
}
