import { equalBytes } from '@noble/curves/utils.js'
import { concatBytes } from '@noble/hashes/utils.js'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ByteWriter } from '../../bytes/byte-writer.ts'
import { hashTransaction } from '../../bytes/serialize-transaction.ts'
import type { TransactionRecord } from '../../bytes/transaction-record.ts'
import { encodeVarint } from '../../bytes/varint.ts'
import { ZCASH_V6_VERSION } from '../../bytes/zcash-upgrades.ts'
import { InvalidTransactionBytes } from '../../errors.ts'
import { LegacyInstruction } from '../device-codes.ts'
import { sendBlocks, splitInBlocks, splitScript } from './device-requests.ts'
import { listShieldedBlocks } from './shielded-blocks.ts'

const NONE = new Uint8Array()

/**
 * The device reads a whole transaction and gives its own word for what one of the outputs is worth:
 * bytes 4 to 39 name the output, and the amount follows.
 */
export async function getTrustedInput(
  transport: DeviceTransport,
  outputIndex: number,
  transaction: TransactionRecord,
  additionals: string[] = [],
): Promise<Uint8Array> {
  const { outputs, locktime } = transaction
  if (!outputs || !locktime)
    throw new InvalidTransactionBytes('getTrustedInput: locktime & outputs is expected')
  const blocks = listBlocks(outputIndex, { ...transaction, outputs, locktime }, additionals)
  const answer = await sendBlocks(transport, LegacyInstruction.GET_TRUSTED_INPUT, blocks)
  if (answer.length === 0) throw new Error('missing result in processScriptBlocks')
  return answer
}

/** The output and its amount, for signatures that hold for this amount only (BIP 143). */
export function getTrustedInputBIP143(
  outputIndex: number,
  transaction: TransactionRecord | undefined,
  additionals: string[] = [],
): Uint8Array {
  if (!transaction) throw new InvalidTransactionBytes('getTrustedInputBIP143: missing tx')
  if (additionals.includes('decred')) throw new Error('Decred does not implement BIP143')
  const { outputs, locktime } = transaction
  if (!outputs || !locktime)
    throw new InvalidTransactionBytes('getTrustedInputBIP143: locktime & outputs is expected')
  const output = outputs[outputIndex]
  if (!output) throw new InvalidTransactionBytes('getTrustedInputBIP143: wrong index')
  const index = new ByteWriter().writeUInt32(outputIndex).buffer()
  return concatBytes(hashTransaction(transaction), index, output.amount)
}

function* listBlocks(
  outputIndex: number,
  transaction: TransactionRecord & Required<Pick<TransactionRecord, 'outputs' | 'locktime'>>,
  additionals: string[],
): Iterable<Uint8Array> {
  const { version, inputs, outputs, locktime, nExpiryHeight = NONE, extraData = NONE } = transaction
  const isDecred = additionals.includes('decred')
  const isZcash = additionals.includes('zcash')

  const position = new ByteWriter().writeUInt32(outputIndex).buffer().reverse()
  yield concatBytes(position, writeHeader(transaction, isZcash), encodeVarint(inputs.length))
  for (const { prevout, tree = Uint8Array.of(0), script, sequence } of inputs) {
    yield concatBytes(prevout, isDecred ? tree : NONE, encodeVarint(script.length))
    yield* isDecred ? [concatBytes(script, sequence)] : splitScript(script, sequence)
  }
  yield encodeVarint(outputs.length)
  const scriptVersion = isDecred ? Uint8Array.of(0, 0) : NONE
  for (const { amount, script } of outputs) {
    yield concatBytes(amount, scriptVersion, encodeVarint(script.length), script)
  }
  if (isZcash) {
    if (equalBytes(version, ZCASH_V6_VERSION))
      throw new InvalidTransactionBytes(
        'getTrustedInput: Zcash v6 transactions are not supported; sign them through the Zcash ' +
          'signer kit, which consumes the raw transaction bytes',
      )
    yield* listShieldedBlocks(transaction)
  }
  const end = concatBytes(nExpiryHeight, extraData)
  const endLength = isDecred ? NONE : encodeVarint(end.length)
  yield* splitInBlocks(concatBytes(locktime, endLength, end))
}

/** What the device reads before the inputs, of transactions that exist and of new ones. */
export function writeHeader(
  {
    version,
    timestamp = NONE,
    nVersionGroupId = NONE,
    consensusBranchId = NONE,
  }: Omit<TransactionRecord, 'inputs'>,
  isZcash: boolean,
): Uint8Array {
  return concatBytes(version, timestamp, nVersionGroupId, isZcash ? consensusBranchId : NONE)
}
