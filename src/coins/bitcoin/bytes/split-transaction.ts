import { hexToBytes } from '@noble/hashes/utils.js'
import { InvalidTransactionBytes } from '../errors.ts'
import { ByteReader } from './byte-reader.ts'
import type {
  TransactionRecord,
  TransactionRecordInput,
  TransactionRecordOutput,
} from './transaction-record.ts'
import { readShieldedBundles } from './zcash-bundles.ts'

export type TransactionForm = {
  isSegwitSupported?: boolean
  /** The chain adds fields of its own at the end. */
  hasExtraData?: boolean
  /** `decred` selects that chain's layout. */
  additionals?: string[]
}

type Layout = (reader: ByteReader, form: TransactionForm) => Omit<TransactionRecord, 'version'>

export function splitTransaction(
  transactionHex: string,
  isSegwitSupported = false,
  hasExtraData = false,
  additionals: string[] = [],
): TransactionRecord {
  return readTransaction(decodeHex(transactionHex), {
    isSegwitSupported,
    hasExtraData,
    additionals,
  })
}

export function readTransaction(bytes: Uint8Array, form: TransactionForm = {}): TransactionRecord {
  const reader = new ByteReader(bytes)
  const version = reader.readSlice(4)
  const transaction = { version, ...findLayout(version, form)(reader, form) }
  // Without them the record would have another hash than the transaction.
  if (reader.available > 0)
    throw new InvalidTransactionBytes('Unexpected bytes after the transaction')
  return transaction
}

function findLayout(version: Uint8Array, { additionals = [] }: TransactionForm): Layout {
  if (additionals.includes('decred')) return readDecred
  const [number = 0, , , flags] = version
  if (flags !== OVERWINTERED) return readPlain
  const layout = overwinteredLayouts[number]
  if (!layout) throw new InvalidTransactionBytes(`Unknown transaction version ${number}`)
  return layout
}

const readPlain: Layout = (reader, { isSegwitSupported, hasExtraData }) => {
  // Every transaction has inputs: where their count should be, a 0 announces witnesses.
  const hasWitness = isSegwitSupported && reader.accept(0x00, 0x01)
  const inputs = readInputs(reader)
  const outputs = readOutputs(reader)
  const readWitnesses = () => {
    for (const _ of inputs) reader.readVector()
  }
  return {
    inputs,
    outputs,
    ...(hasWitness && { witness: reader.capture(readWitnesses) }),
    locktime: reader.readSlice(4),
    ...(hasExtraData && { extraData: reader.readRest() }),
  }
}

/** In the top byte of the version, set by Zcash and its followers since the upgrade Overwinter. */
const OVERWINTERED = 0x80

const readOverwinter: Layout = (reader, { hasExtraData }) => ({
  nVersionGroupId: reader.readSlice(4),
  inputs: readInputs(reader),
  outputs: readOutputs(reader),
  locktime: reader.readSlice(4),
  nExpiryHeight: reader.readSlice(4),
  ...(hasExtraData && { extraData: reader.readRest() }),
})

/** ZIP 225. */
const readZcash = (reader: ByteReader) => ({
  nVersionGroupId: reader.readSlice(4),
  consensusBranchId: reader.readSlice(4),
  locktime: reader.readSlice(4),
  nExpiryHeight: reader.readSlice(4),
  inputs: readInputs(reader),
  outputs: readOutputs(reader),
})

const overwinteredLayouts: Readonly<Record<number, Layout>> = {
  3: readOverwinter,
  4: readOverwinter,
  5: reader => ({ ...readZcash(reader), ...readShieldedBundles(reader) }),
  6: reader => {
    const transaction = readZcash(reader)
    // Devices take the shielded parts of this version from the raw transaction.
    reader.readRest()
    return transaction
  },
}

/** The scripts of the inputs stand among the witnesses. */
const readDecred: Layout = reader => ({
  inputs: reader.readList(() => ({
    prevout: reader.readSlice(36),
    tree: reader.readSlice(1),
    script: new Uint8Array(),
    sequence: reader.readSlice(4),
  })),
  outputs: reader.readList(() => {
    const amount = reader.readSlice(8)
    // The version of the script, of which there is one.
    reader.readSlice(2)
    return { amount, script: reader.readVarSlice() }
  }),
  locktime: reader.readSlice(4),
  nExpiryHeight: reader.readSlice(4),
  ...(reader.available > 0 && { witness: reader.readRest() }),
})

function readInputs(reader: ByteReader): TransactionRecordInput[] {
  return reader.readList(() => ({
    prevout: reader.readSlice(36),
    script: reader.readVarSlice(),
    sequence: reader.readSlice(4),
  }))
}

function readOutputs(reader: ByteReader): TransactionRecordOutput[] {
  return reader.readList(() => ({ amount: reader.readSlice(8), script: reader.readVarSlice() }))
}

function decodeHex(text: string): Uint8Array {
  try {
    return hexToBytes(text)
  } catch (cause) {
    throw new InvalidTransactionBytes('The transaction is not in hexadecimal', {}, { cause })
  }
}
