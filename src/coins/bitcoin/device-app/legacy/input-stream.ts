import { concatBytes } from '@noble/hashes/utils.js'
import type { DeviceTransport } from '#core/model/device-access.ts'
import type { TransactionRecord } from '../../bytes/transaction-record.ts'
import { encodeVarint } from '../../bytes/varint.ts'
import { LegacyHashMode, LegacyInstruction } from '../device-codes.ts'
import { sendBlocks, splitScript } from './device-requests.ts'
import { writeHeader } from './trusted-input.ts'

/** A transaction that is to be signed, without its outputs. */
export type NewTransaction = Omit<TransactionRecord, 'inputs' | 'outputs'> & {
  inputs: NewInput[]
  /** How the device hashes: one of `LegacyHashMode`. */
  hashMode: number
  additionals: string[]
}

export type NewInput = {
  /** What it spends: the device's trusted input, or the output's name, if need be with its amount. */
  value: Uint8Array
  isTrusted: boolean
  /** What it unlocks; the device is told when it is to sign the input. */
  script: Uint8Array
  sequence: Uint8Array
  /** Of the key that signs it. */
  path: string
}

/** What the first byte of an input says of the bytes that follow. */
const OUTPOINT = 0x00
const TRUSTED_INPUT = 0x01
const OUTPOINT_WITH_AMOUNT = 0x02

/** Sends inputs into the device's running hash, of a new transaction or of one that it has begun. */
export async function streamUntrustedHashInputs(
  transport: DeviceTransport,
  transaction: NewTransaction,
  isNew: boolean,
): Promise<void> {
  const p2 = isNew ? transaction.hashMode : LegacyHashMode.CONTINUED
  await sendBlocks(transport, LegacyInstruction.START_UNTRUSTED_HASH, listBlocks(transaction), p2)
}

function* listBlocks({ inputs, hashMode, ...transaction }: NewTransaction): Iterable<Uint8Array> {
  const { additionals } = transaction
  const tree = additionals.includes('decred') ? Uint8Array.of(0) : new Uint8Array()
  const untrusted = hashMode === LegacyHashMode.PLAIN ? OUTPOINT : OUTPOINT_WITH_AMOUNT

  const header = writeHeader(transaction, additionals.includes('zcash'))
  yield concatBytes(header, encodeVarint(inputs.length))
  for (const { value, isTrusted, script, sequence } of inputs) {
    const kind = isTrusted ? [TRUSTED_INPUT, value.length] : [untrusted]
    yield concatBytes(Uint8Array.from(kind), value, tree, encodeVarint(script.length))
    yield* splitScript(script, sequence)
  }
}
