import { defineError } from '#core/errors/typed-error.ts'

/** In the ledger's own words, such as "op_underfunded", and with all that it told. */
export const StellarBroadcastFailedError = defineError<{
  documentationSummary: string
  horizonTransactionCode: string
  horizonOperationCodes: string[]
  resultXdrSwitchName?: string
  feeChargedStroops?: string
  decodedResultXdr: DecodedResult
  /** What was sent, in base64. */
  envelopeXdr: string
}>('StellarBroadcastFailedError')

export type DecodedResult =
  | { feeChargedStroops: string; resultSwitch: string }
  | { decodeFailed: true; rawResultXdrBase64: string }
/** Nobody has its key. */
export const StellarBurnAddressError = defineError('StellarBurnAddressError')
export const StellarAssetRequired = defineError('StellarAssetRequired')
/** Nobody can have issued it. */
export const StellarAssetNotFound = defineError('StellarAssetNotFound')
/** An account cannot be created with a number in its address. */
export const StellarMuxedAccountNotExist = defineError('StellarMuxedAccountNotExist')
export const StellarWrongMemoFormat = defineError('StellarWrongMemoFormat')
/** The recipient tells its customers apart by it, and may lose a payment without one. */
export const StellarMemoRequired = defineError('StellarMemoRequired')
/** Who wants an asset must have said so to the ledger. */
export const StellarAssetNotAccepted = defineError<{ asset: string }>('StellarAssetNotAccepted')
export const StellarFeeSmallerThanRecommended = defineError('StellarFeeSmallerThanRecommended')
export const StellarFeeSmallerThanBase = defineError('StellarFeeSmallerThanBase')
/** Each asset that an account accepts binds some of its coins. */
export const StellarNotEnoughNativeBalanceToAddTrustline = defineError(
  'StellarNotEnoughNativeBalanceToAddTrustline',
)
/** The device's signature alone moves nothing. */
export const StellarSourceHasMultiSign = defineError('StellarSourceHasMultiSign')
