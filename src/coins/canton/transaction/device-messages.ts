import { concatBytes } from '@noble/hashes/utils.js'
import { type ProtobufMessage, writeProtobuf } from '#core/encoding/protobuf.ts'
import { listInputs, type PreparedTransaction } from './prepared-transaction.ts'
import type { Message } from './read-message.ts'

/** The messages that the device app takes a transaction apart into, each as protobuf. */
export type DeviceMessages = {
  damlTransaction: Uint8Array
  /** The last one first. */
  nodes: Uint8Array[]
  metadata: Uint8Array
  inputContracts: Uint8Array[]
}

/**
 * UNVERIFIED: the ledger's own messages have no such fields, and nobody has seen those of the device app.
 * Numbers that the ledger will hardly use.
 */
const NODES_COUNT = 101
const INPUT_CONTRACTS_COUNT = 101

export function encodeForDevice(prepared: PreparedTransaction): DeviceMessages {
  const { transaction, metadata, nodes } = prepared
  const inputs = listInputs(prepared)
  return {
    damlTransaction: concatBytes(
      keepFields(transaction, [1, 2]),
      writeProtobuf([[NODES_COUNT, BigInt(nodes.length)]]),
      keepFields(transaction, [4]),
    ),
    nodes: [...nodes].sort((a, b) => Number(b.id) - Number(a.id)).map(({ bytes }) => bytes),
    metadata: concatBytes(
      keepFields(metadata, [2, 3, 4, 5, 6]),
      writeProtobuf([[INPUT_CONTRACTS_COUNT, BigInt(inputs.length)]]),
      keepFields(metadata, [9, 10]),
    ),
    // What the ledger keeps of a contract for itself is in no hash, and long.
    inputContracts: inputs.map(({ contract, createdAt }) =>
      writeProtobuf([
        [1, contract.bytes],
        [1000, createdAt],
      ]),
    ),
  }
}

/** Zeros stay as they are: a limit of nothing is not the same as none. */
function keepFields(message: Message, numbers: number[]): Uint8Array {
  const fields = numbers.flatMap(number =>
    message.values(number).map(value => [number, value] as const),
  )
  return writeProtobuf(fields satisfies ProtobufMessage, true)
}
