import { bytesToHex } from '@noble/hashes/utils.js'
import { ByteReader } from '../../bytes/byte-reader.ts'
import { serializeTransactionForDevice } from '../../bytes/serialize-transaction.ts'
import { splitTransaction } from '../../bytes/split-transaction.ts'
import type { TransactionRecord } from '../../bytes/transaction-record.ts'
import type { Explorer } from '../../node/explorer.ts'

/** A transaction of the chain, with what it spends. Amounts are in satoshis. */
export type SpendingTransaction = {
  inputs: SpentOutput[]
  outputs: ScriptOutput[]
  virtualSize: number
  fee: number
}

export type ScriptOutput = { script: Uint8Array; value: bigint }

export type SpentOutput = ScriptOutput & {
  /** The transaction that holds it, in hexadecimal. */
  txHex: string
  hash: string
  outputIndex: number
  /** Of the input that spends it. */
  sequence: number
}

type HexSource = Pick<Explorer, 'getTxHex'>

export async function fetchSpendingTransaction(
  explorer: HexSource,
  id: string,
): Promise<SpendingTransaction> {
  const hex = await explorer.getTxHex(id)
  const record = splitTransaction(hex, true)
  const inputs = await Promise.all(record.inputs.map(input => fetchSpentOutput(explorer, input)))
  const outputs = listOutputs(record)
  // What stands outside the witnesses counts four times.
  const weight = 3 * serializeTransactionForDevice(record, true).length + hex.length / 2
  return {
    inputs,
    outputs,
    virtualSize: Math.ceil(weight / 4),
    fee: Number(sumOf(inputs) - sumOf(outputs)),
  }
}

async function fetchSpentOutput(
  explorer: HexSource,
  { prevout, sequence }: TransactionRecord['inputs'][number],
): Promise<SpentOutput> {
  const hash = bytesToHex(prevout.slice(0, 32).reverse())
  const outputIndex = new ByteReader(prevout, 32).readUInt32()
  const txHex = await explorer.getTxHex(hash)
  const output = listOutputs(splitTransaction(txHex, true))[outputIndex]
  if (!output) throw new Error('Previous output not found')
  return { ...output, txHex, hash, outputIndex, sequence: new ByteReader(sequence).readUInt32() }
}

function listOutputs({ outputs = [] }: TransactionRecord): ScriptOutput[] {
  return outputs.map(({ amount, script }) => ({
    script,
    value: BigInt(new ByteReader(amount).readUInt64()),
  }))
}

function sumOf(outputs: ScriptOutput[]): bigint {
  return outputs.reduce((sum, { value }) => sum + value, 0n)
}
