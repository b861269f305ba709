import { defineError } from '#core/errors/typed-error.ts'

type Fields = Record<string, unknown>

/** Logs and embedded apps show the message; the wallet's own screens translate the name. */
function defineZcashError(name: string, defaultMessage: string, defaultFields: Fields = {}) {
  return class extends defineError(name) {
    constructor(message = defaultMessage, fields: Fields = defaultFields, options = {}) {
      super(message, fields, options)
    }
  }
}

export const DUST_THRESHOLD = 54
export const MEMO_LIMIT = 512

export const ZcashSaplingRecipientNotSupported = defineZcashError(
  'ZcashSaplingRecipientNotSupported',
  'Sapling recipients are not supported',
)
export const ZcashSignerNotSupported = defineZcashError(
  'ZcashSignerNotSupported',
  'Signer does not support Zcash PCZT signing',
)
export const ZcashShieldedKeyMissing = defineZcashError(
  'ZcashShieldedKeyMissing',
  'Activate your private balance first: this transfer needs the viewing key from your device',
)
export const ZcashUtxoNotInAccount = defineError('ZcashUtxoNotInAccount')
export const ZcashAmountBelowDustThreshold = defineZcashError(
  'ZcashAmountBelowDustThreshold',
  `Amount is too small to be broadcast (minimum ${DUST_THRESHOLD} zatoshis)`,
  { minimumZatoshis: DUST_THRESHOLD },
)
export const ZcashMemoTooLong = defineZcashError(
  'ZcashMemoTooLong',
  `Memo exceeds the ${MEMO_LIMIT}-byte limit`,
  { maxBytes: MEMO_LIMIT },
)
export const ZcashSendTooLarge = defineZcashError(
  'ZcashSendTooLarge',
  'This amount is too large to send in one transaction: try sending it in smaller amounts',
)
export const ZcashNotesNotYetSpendable = defineZcashError(
  'ZcashNotesNotYetSpendable',
  'These funds are not spendable yet, try again in a few minutes',
)
export const ZcashPreparedBuildMismatch = defineZcashError(
  'ZcashPreparedBuildMismatch',
  'The transaction changed since it was reviewed: please review it again',
)
export const ZcashSyncIncomplete = defineZcashError(
  'ZcashSyncIncomplete',
  'Shielded sync not complete',
)
/** The native library is closed, and the wallet does not contain it. */
export const ZcashLibraryMissing = defineZcashError(
  'ZcashLibraryMissing',
  'Shielded Zcash transactions are not supported in this environment',
)
/** The installed app cannot read the transaction that a coin comes from. */
export const UnsupportedV6SourceTransaction = defineZcashError(
  'UnsupportedV6SourceTransaction',
  'The Zcash app on the device does not support V6 (Ironwood) source transactions',
)
