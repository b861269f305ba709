import { sha384 } from '@noble/hashes/sha2.js'
import { hexToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { writeTokenTransfer } from '#core/encoding/contract-call.ts'
import {
  findProtobufData,
  findProtobufNumber,
  type ProtobufMessage,
  writeProtobuf,
} from '#core/encoding/protobuf.ts'
import type { HederaRecipient } from '../address.ts'

export type HederaAction =
  | { type: 'transfer'; recipient: HederaRecipient; amount: bigint; token?: bigint | undefined }
  /** Without a node the stake ends. */
  | { type: 'stake'; nodeId: bigint | undefined }
  | { type: 'associate'; token: bigint }
  | { type: 'call'; contract: string; recipient: string; amount: bigint; gas: bigint }

export type HederaBody = {
  /** The number of the account that pays. */
  payer: bigint
  /** The network takes it for two minutes from then on. */
  start: { seconds: bigint; nanoseconds: bigint }
  /** The number of the account of the only node that will take it. */
  node: bigint
  highestFee: bigint
  memo?: string | undefined
  action: HederaAction
}

/** In seconds. */
export const LIFETIME = 120

/** What the device signs. The network checks the bytes as they come, zeros included. */
export function encodeBody(body: HederaBody): Uint8Array {
  const { payer, start, node, highestFee, memo = '', action } = body
  return writeProtobuf(
    [
      [1, writeId(payer, start)],
      [2, writeEntity(node)],
      [3, highestFee],
      [4, [[1, BigInt(LIFETIME)]]],
      [6, memo],
      writeAction(payer, action),
    ],
    true,
  )
}

const writeId = (payer: bigint, start: HederaBody['start']): ProtobufMessage => [
  [
    1,
    [
      [1, start.seconds],
      [2, start.nanoseconds],
    ],
  ],
  [2, writeEntity(payer)],
  [3, 0n],
]

/** An account or a token: shard, realm and number. */
const writeEntity = (number: bigint): ProtobufMessage => [
  [1, 0n],
  [2, 0n],
  [3, number],
]

function writeAction(payer: bigint, action: HederaAction): ProtobufMessage[number] {
  switch (action.type) {
    case 'transfer': {
      const moves = writeMoves(payer, action)
      if (action.token === undefined) return [14, [[1, moves.map(move => [1, move] as const)]]]
      const token = [1, writeEntity(action.token)] as const
      return [
        14,
        [
          [1, []],
          [2, [token, ...moves.map(move => [2, move] as const)]],
        ],
      ]
    }
    case 'stake':
      return [
        15,
        [
          [2, writeEntity(payer)],
          [17, action.nodeId ?? -1n],
        ],
      ]
    case 'associate':
      return [
        40,
        [
          [1, writeEntity(payer)],
          [2, writeEntity(action.token)],
        ],
      ]
    case 'call':
      return [
        7,
        [
          [1, [...writeEntity(0n), [4, hexToBytes(action.contract.slice(2))]]],
          [2, action.gas],
          [4, hexToBytes(writeTokenTransfer(action.recipient, action.amount))],
        ],
      ]
  }
}

/** The smaller number comes first, and an address last. */
function writeMoves(
  payer: bigint,
  { recipient, amount }: Pick<HederaAction & { type: 'transfer' }, 'recipient' | 'amount'>,
): ProtobufMessage[] {
  const taken: ProtobufMessage = [
    [1, writeEntity(payer)],
    [2, toZigzag(-amount)],
    [3, 0n],
  ]
  const given: ProtobufMessage = [
    [1, 'number' in recipient ? writeEntity(recipient.number) : writeAlias(recipient.evmAddress)],
    [2, toZigzag(amount)],
    [3, 0n],
  ]
  return 'number' in recipient && recipient.number < payer ? [given, taken] : [taken, given]
}

const writeAlias = (address: string): ProtobufMessage => [
  [1, 0n],
  [2, 0n],
  [4, hexToBytes(address.slice(2))],
]

const toZigzag = (amount: bigint): bigint => (amount < 0n ? -2n * amount - 1n : 2n * amount)

export function encodeSigned(body: Uint8Array, publicKey: string, signature: string): Uint8Array {
  const pair: ProtobufMessage = [
    [1, hexToBytes(publicKey)],
    [3, hexToBytes(signature)],
  ]
  return writeProtobuf([
    [1, body],
    [2, [[1, pair]]],
  ])
}

/** As the network names it. */
export const hashSigned = (signed: Uint8Array): string => base64.encode(sha384(signed))

export type SignedSummary = {
  /** The transaction's own name, as nodes take it. */
  id: Uint8Array
  payer: bigint
  start: HederaBody['start']
  node: bigint
  kind: HederaAction['type']
}

const kinds: [number, HederaAction['type']][] = [
  [14, 'transfer'],
  [15, 'stake'],
  [40, 'associate'],
  [7, 'call'],
]

export function readSigned(signed: Uint8Array): SignedSummary {
  const body = findProtobufData(signed, 1)
  const id = findProtobufData(body, 1)
  const start = findProtobufData(id, 1)
  const [, kind] = kinds.find(([field]) => findProtobufData(body, field)) ?? []
  if (!id || !kind) throw new Error('The signed transaction cannot be read')
  return {
    id,
    payer: findProtobufNumber(findProtobufData(id, 2), 3) ?? 0n,
    start: {
      seconds: findProtobufNumber(start, 1) ?? 0n,
      nanoseconds: findProtobufNumber(start, 2) ?? 0n,
    },
    node: findProtobufNumber(findProtobufData(body, 2), 3) ?? 0n,
    kind,
  }
}
