import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { Transaction, type TxOutput } from 'bitcoinjs-lib'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { ByteWriter } from '#coins/bitcoin/bytes/byte-writer.ts'
import { hashForPurpose as hash } from '#coins/bitcoin/bytes/own-transaction-hashes.ts'
import type { Spending, TransactionFormat } from './transaction-format.ts'

/** Version 5 with the mark that its fields are those of Zcash. */
const VERSION = 0x80000005
const VERSION_GROUP = 0x26a7270a
/** Of the rules NU6.2, which the sandbox's chain never leaves. */
const BRANCH = 0x5437f330
/** A height at which these rules hold. */
export const ZCASH_FIRST_HEIGHT = 3_400_000

/** No spends and outputs of Sapling, no actions of Orchard. */
const NOTHING_SHIELDED = new Uint8Array(3)

/** A payment between transparent addresses (ZIP 225). */
export class ZcashTransaction extends Transaction {
  expiryHeight = 0

  static read(bytes: Uint8Array): ZcashTransaction {
    const reader = new ByteReader(bytes)
    const transaction = new ZcashTransaction()
    const header = [reader.readUInt32(), reader.readUInt32(), reader.readUInt32()]
    if (header.join() !== [VERSION, VERSION_GROUP, BRANCH].join())
      throw new Error('a transaction for other rules')
    transaction.locktime = reader.readUInt32()
    transaction.expiryHeight = reader.readUInt32()
    reader.readList(() => {
      const hash = reader.readSlice(32)
      const index = reader.readUInt32()
      const script = reader.readVarSlice()
      transaction.addInput(hash, index, reader.readUInt32(), script)
    })
    reader.readList(() => {
      const value = BigInt(reader.readUInt64())
      transaction.addOutput(reader.readVarSlice(), value)
    })
    if (reader.readRest().join() !== NOTHING_SHIELDED.join()) throw new Error('shielded parts')
    return transaction
  }

  override toBuffer(): Uint8Array {
    const writer = new ByteWriter().writeSlice(this.header()).writeVarInt(this.ins.length)
    for (const { hash, index, script, sequence } of this.ins)
      writer.writeSlice(hash).writeUInt32(index).writeVarSlice(script).writeUInt32(sequence)
    writer.writeVarInt(this.outs.length).writeSlice(concatBytes(...this.outs.map(writeOutput)))
    return writer.writeSlice(NOTHING_SHIELDED).buffer()
  }

  override getHash(): Uint8Array {
    return this.digest([this.hashOutpoints(), this.hashSequences(), this.hashOutputs()])
  }

  override virtualSize(): number {
    return this.toBuffer().length
  }

  /** Also stands for what all inputs are worth, and what locks them (ZIP 244). */
  hashInput({ index, spent }: Omit<Spending, 'transaction'>, hashType: number): Uint8Array {
    const amounts = spent.map(({ value }) => new ByteWriter().writeUInt64(value).buffer())
    const locks = spent.map(({ script }) => new ByteWriter().writeVarSlice(script).buffer())
    const input = this.ins[index]
    const output = spent[index]
    if (!input || !output) throw new RangeError(`no input ${index}`)
    const own = new ByteWriter()
      .writeSlice(writeOutpoint(input))
      .writeSlice(writeOutput(output))
      .writeUInt32(input.sequence)
    return this.digest([
      Uint8Array.of(hashType),
      this.hashOutpoints(),
      hash('ZTxTrAmountsHash', ...amounts),
      hash('ZTxTrScriptsHash', ...locks),
      this.hashSequences(),
      this.hashOutputs(),
      hash('Zcash___TxInHash', own.buffer()),
    ])
  }

  private digest(transparentParts: Uint8Array[]): Uint8Array {
    const branch = new ByteWriter().writeUInt32(BRANCH).buffer()
    return hash(
      concatBytes(utf8ToBytes('ZcashTxHash_'), branch),
      hash('ZTxIdHeadersHash', this.header()),
      hash('ZTxIdTranspaHash', ...transparentParts),
      hash('ZTxIdSaplingHash'),
      hash('ZTxIdOrchardHash'),
    )
  }

  private header(): Uint8Array {
    return new ByteWriter()
      .writeUInt32(VERSION)
      .writeUInt32(VERSION_GROUP)
      .writeUInt32(BRANCH)
      .writeUInt32(this.locktime)
      .writeUInt32(this.expiryHeight)
      .buffer()
  }

  private hashOutpoints = () => hash('ZTxIdPrevoutHash', ...this.ins.map(writeOutpoint))
  private hashOutputs = () => hash('ZTxIdOutputsHash', ...this.outs.map(writeOutput))
  private hashSequences = () =>
    hash(
      'ZTxIdSequencHash',
      ...this.ins.map(({ sequence }) => new ByteWriter().writeUInt32(sequence).buffer()),
    )
}

const writeOutpoint = ({ hash, index }: { hash: Uint8Array; index: number }) =>
  new ByteWriter().writeSlice(hash).writeUInt32(index).buffer()

const writeOutput = ({ value, script }: TxOutput) =>
  new ByteWriter().writeUInt64(value).writeVarSlice(script).buffer()

export const zcashFormat: TransactionFormat = {
  create: () => new ZcashTransaction(),
  read: ZcashTransaction.read,
  hashForSignature: ({ transaction, ...input }, hashType) =>
    (transaction as ZcashTransaction).hashInput(input, hashType),
  /** Each input or output costs the same, and two are paid for in any case (ZIP 317). */
  leastFee: ({ ins, outs }) => 5000 * Math.max(2, ins.length, outs.length),
  leastOutput: 54n,
  findFault(transaction, height) {
    const { expiryHeight } = transaction as ZcashTransaction
    return expiryHeight > 0 && expiryHeight < height ? 'the transaction has expired' : undefined
  },
}
