import { base64 } from '@scure/base'
import type { DecodedResult } from '../errors.ts'

/** From 0 down, as the ledger numbers them. */
const outcomes = [
  'txSuccess',
  'txFailed',
  'txTooEarly',
  'txTooLate',
  'txMissingOperation',
  'txBadSeq',
  'txBadAuth',
  'txInsufficientBalance',
  'txNoAccount',
  'txInsufficientFee',
  'txBadAuthExtra',
  'txInternalError',
  'txNotSupported',
  'txFeeBumpInnerFailed',
  'txBadSponsorship',
  'txBadMinSeqAgeOrGap',
  'txMalformed',
  'txSorobanInvalid',
  'txFrozenKeyAccessed',
]

/** What came of a transaction, for the logs: the fee has 8 bytes, and a number for the outcome follows. */
export function decodeResult(rawResultXdrBase64: string): DecodedResult {
  try {
    const bytes = base64.decode(rawResultXdrBase64)
    const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
    const feeChargedStroops = String(view.getBigInt64(0))
    const code = view.getInt32(8)
    const resultSwitch = code === 1 ? 'txFeeBumpInnerSuccess' : outcomes[-code]
    if (resultSwitch) return { feeChargedStroops, resultSwitch }
  } catch {
    // It is shown as it came.
  }
  return { decodeFailed: true, rawResultXdrBase64 }
}
