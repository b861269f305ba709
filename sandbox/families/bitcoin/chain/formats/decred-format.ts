import { blake256 } from '@noble/hashes/blake1.js'
import { Transaction } from 'bitcoinjs-lib'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { ByteWriter } from '#coins/bitcoin/bytes/byte-writer.ts'
import type { TransactionFormat } from './transaction-format.ts'

/** Which parts a serialisation has: it stands behind the version. */
const Parts = { ALL: 0, PREFIX: 1, SIGNED_SCRIPT: 3 } as const
const SCRIPT_VERSION = new Uint8Array(2)
const TREE = 0

/** The scripts of the inputs come last, and no signature changes the transaction's name. */
export class DecredTransaction extends Transaction {
  expiryHeight = 0

  constructor() {
    super()
    this.version = 1
  }

  static read(bytes: Uint8Array): DecredTransaction {
    const reader = new ByteReader(bytes)
    const transaction = new DecredTransaction()
    transaction.version = reader.readUInt32()
    reader.readList(() => {
      const hash = reader.readSlice(32)
      const index = reader.readUInt32()
      if (reader.readUInt8() !== TREE) throw new Error('no coin of the regular tree')
      transaction.addInput(hash, index, reader.readUInt32())
    })
    reader.readList(() => {
      const value = BigInt(reader.readUInt64())
      reader.readSlice(SCRIPT_VERSION.length)
      transaction.addOutput(reader.readVarSlice(), value)
    })
    transaction.locktime = reader.readUInt32()
    transaction.expiryHeight = reader.readUInt32()
    const scripts = reader.readList(() => {
      reader.readSlice(16) // the amount, and where the coin stands in the chain
      return reader.readVarSlice()
    })
    scripts.forEach((script, index) => {
      transaction.setInputScript(index, script)
    })
    const isWhole = scripts.length === transaction.ins.length && reader.available === 0
    if (!isWhole || transaction.version !== 1) throw new Error('no whole transaction')
    return transaction
  }

  override toBuffer(): Uint8Array {
    const writer = new ByteWriter().writeSlice(this.write(Parts.ALL)).writeVarInt(this.ins.length)
    for (const { script } of this.ins)
      writer.writeUInt64(0).writeUInt32(0).writeUInt32(0xffffffff).writeVarSlice(script)
    return writer.buffer()
  }

  override getHash(): Uint8Array {
    return blake256(this.write(Parts.PREFIX))
  }

  override virtualSize(): number {
    return this.toBuffer().length
  }

  hashInput(signed: number, lock: Uint8Array, hashType: number): Uint8Array {
    const scripts = new ByteWriter()
      .writeUInt32(this.version + Parts.SIGNED_SCRIPT * 2 ** 16)
      .writeVarInt(this.ins.length)
    for (const index of this.ins.keys())
      scripts.writeVarSlice(index === signed ? lock : new Uint8Array())
    const message = new ByteWriter()
      .writeUInt32(hashType)
      .writeSlice(this.getHash())
      .writeSlice(blake256(scripts.buffer()))
    return blake256(message.buffer())
  }

  /** All but the scripts of the inputs. */
  private write(parts: number): Uint8Array {
    const writer = new ByteWriter()
      .writeUInt32(this.version + parts * 2 ** 16)
      .writeVarInt(this.ins.length)
    for (const { hash, index, sequence } of this.ins)
      writer.writeSlice(hash).writeUInt32(index).writeUInt8(TREE).writeUInt32(sequence)
    writer.writeVarInt(this.outs.length)
    for (const { script, value } of this.outs)
      writer.writeUInt64(value).writeSlice(SCRIPT_VERSION).writeVarSlice(script)
    return writer.writeUInt32(this.locktime).writeUInt32(this.expiryHeight).buffer()
  }
}

export const decredFormat: TransactionFormat = {
  create: () => new DecredTransaction(),
  read: DecredTransaction.read,
  hashForSignature: ({ transaction, index, spent }, hashType) =>
    (transaction as DecredTransaction).hashInput(
      index,
      spent[index]?.script ?? new Uint8Array(),
      hashType,
    ),
}
