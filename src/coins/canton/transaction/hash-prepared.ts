import { numberToBytesBE } from '@noble/curves/utils.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { UntrueChainData } from '#core/errors/coin-errors.ts'
import { hashFor } from '../address.ts'
import { listInputs, type PreparedTransaction } from './prepared-transaction.ts'
import { type Message, readMessage } from './read-message.ts'

// The second version of the ledger's hashing scheme. All numbers have their highest byte first.

const PURPOSE = 0x30
const SCHEME = 2
const NODE_VERSION = 1

const mark = (byte: number) => Uint8Array.of(byte)
const int32 = (number: number | bigint) => numberToBytesBE(BigInt.asUintN(32, BigInt(number)), 4)
export const int64 = (number: bigint) => numberToBytesBE(BigInt.asUintN(64, number), 8)

export const sized = (bytes: Uint8Array) => concatBytes(int32(bytes.length), bytes)
const text = (value: string) => sized(utf8ToBytes(value))
const hex = (value: string) => sized(hexToBytes(value))
const list = <Item>(items: Item[], write: (item: Item) => Uint8Array) =>
  concatBytes(int32(items.length), ...items.map(write))
const texts = (values: string[]) => list(values, text)
const optional = <Item>(item: Item | undefined, write: (item: Item) => Uint8Array) =>
  item === undefined ? mark(0) : concatBytes(mark(1), write(item))

/** What the device signs. */
export function hashPrepared(prepared: PreparedTransaction): Uint8Array {
  const { transaction } = prepared
  const writeNode = createNodeWriter(prepared)
  const content = concatBytes(text(transaction.text(1)), list(transaction.texts(2), writeNode))
  return hashFor(
    PURPOSE,
    mark(SCHEME),
    hashFor(PURPOSE, content),
    hashFor(PURPOSE, writeMetadata(prepared)),
  )
}

function createNodeWriter({ transaction, nodes }: PreparedTransaction) {
  const byId = new Map(nodes.map(node => [node.id, node]))
  const seeds = new Map(transaction.messages(4).map(seed => [`${seed.number(1)}`, seed.find(2)]))
  const open = new Set<string>()

  const write = (id: string): Uint8Array => {
    const node = byId.get(id)
    if (!node || open.has(id)) throw new UntrueChainData(`The transaction has no node ${id}`)
    open.add(id)
    const { kind, content } = node
    const seed = seeds.get(id)
    const bytes =
      kind === 'create'
        ? writeCreate(content, seed)
        : kind === 'fetch'
          ? writeFetch(content)
          : kind === 'exercise'
            ? writeExercise(content, seed)
            : concatBytes(mark(NODE_VERSION), mark(3), list(content.texts(1), write))
    open.delete(id)
    return sha256(bytes)
  }

  const writeExercise = (node: Message, seed: Uint8Array = new Uint8Array()) =>
    concatBytes(
      writeHead(node, 1, seed),
      writeParties(node),
      texts(node.texts(7)),
      optional(node.find(8), writeIdentifier),
      text(node.text(9)),
      writeValue(node.find(10)),
      mark(Number(node.number(11))),
      optional(node.find(13), writeValue),
      texts(node.texts(14)),
      list(node.texts(12), write),
    )
  return write
}

/** Of all nodes that are about a contract. */
const writeHead = (node: Message, kind: number, seed: Uint8Array) =>
  concatBytes(
    mark(NODE_VERSION),
    text(node.text(1)),
    mark(kind),
    seed,
    hex(node.text(2)),
    text(node.text(3)),
    writeIdentifier(node.find(4)),
  )

/** Who has signed the contract, and who else has a part in it. */
const writeParties = (node: Message) => concatBytes(texts(node.texts(5)), texts(node.texts(6)))

const writeCreate = (node: Message, seed?: Uint8Array) =>
  concatBytes(
    writeHead(
      node,
      0,
      optional(seed, bytes => bytes),
    ),
    writeValue(node.find(5)),
    texts(node.texts(6)),
    texts(node.texts(7)),
  )

const writeFetch = (node: Message) =>
  concatBytes(
    writeHead(node, 2, new Uint8Array()),
    writeParties(node),
    optional(node.find(8), writeIdentifier),
    texts(node.texts(7)),
  )

function writeMetadata(prepared: PreparedTransaction): Uint8Array {
  const { metadata } = prepared
  const submitter = metadata.message(2)
  const writeLimit = (number: number) =>
    optional(metadata.has(number) ? metadata.number(number) : undefined, int64)
  return concatBytes(
    mark(1),
    texts(submitter.texts(1)),
    text(submitter.text(2)),
    text(metadata.text(5)),
    int32(metadata.number(4)),
    text(metadata.text(3)),
    writeLimit(9),
    writeLimit(10),
    int64(metadata.number(6)),
    list(listInputs(prepared), ({ contract, createdAt }) =>
      concatBytes(int64(createdAt), sha256(writeCreate(contract))),
    ),
  )
}

function writeIdentifier(bytes: Uint8Array = new Uint8Array()): Uint8Array {
  const identifier = readMessage(bytes)
  return concatBytes(
    text(identifier.text(1)),
    texts(identifier.text(2).split('.')),
    texts(identifier.text(3).split('.')),
  )
}

/** By the number of its field: the ledger's own mark of the type, and what follows it. */
const values: Record<
  number,
  [type: number, write: (value: Message, number: bigint) => Uint8Array]
> = {
  1: [0, () => new Uint8Array()],
  2: [1, (_, number) => mark(Number(number))],
  3: [2, (_, number) => int64((number >> 1n) ^ -(number & 1n))],
  4: [5, (_, number) => int32(number)],
  5: [4, ({ bytes }) => int64(new DataView(bytes.slice().buffer).getBigUint64(0, true))],
  6: [3, ({ bytes }) => sized(bytes)],
  7: [6, ({ bytes }) => sized(bytes)],
  8: [7, ({ bytes }) => sized(bytes)],
  9: [8, ({ bytes }) => hex(new TextDecoder().decode(bytes))],
  10: [9, value => optional(value.find(1), writeValue)],
  11: [10, value => list(value.list(1), writeValue)],
  12: [
    11,
    value =>
      list(value.messages(1), entry => concatBytes(text(entry.text(1)), writeValue(entry.find(2)))),
  ],
  13: [
    15,
    value =>
      list(value.messages(1), entry =>
        concatBytes(writeValue(entry.find(1)), writeValue(entry.find(2))),
      ),
  ],
  14: [
    12,
    value =>
      concatBytes(
        optional(value.find(1), writeIdentifier),
        list(value.messages(2), field =>
          concatBytes(mark(1), text(field.text(1)), writeValue(field.find(2))),
        ),
      ),
  ],
  15: [
    13,
    value =>
      concatBytes(
        optional(value.find(1), writeIdentifier),
        text(value.text(2)),
        writeValue(value.find(3)),
      ),
  ],
  16: [14, value => concatBytes(optional(value.find(1), writeIdentifier), text(value.text(2)))],
}

function writeValue(bytes: Uint8Array = new Uint8Array()): Uint8Array {
  const { number = 0, value = 0n, data = new Uint8Array() } = readMessage(bytes).chosen() ?? {}
  const [type, write] = values[number] ?? []
  if (type === undefined || !write) throw new UntrueChainData('A value cannot be read')
  return concatBytes(mark(type), write(readMessage(data), value))
}
