import { defineError } from '#core/errors/typed-error.ts'

/** The key ring that an installation belongs to, as it keeps it. */
export type Trustchain = {
  rootId: string
  /** 32 bytes in hexadecimal, known to all members of the application's stream. */
  walletSyncEncryptionKey: string
  /** Of the application's stream, such as "m/0'/16'/0'". */
  applicationPath: string
  /** The hash of the newest block seen in that stream: the service must not show less again. */
  lastBlock?: string
}

/**
 * "created": there was no key ring; "updated": this member was added to one; "restored": it was in
 * it already.
 */
export const TrustchainResultType = {
  created: 'created',
  updated: 'updated',
  restored: 'restored',
} as const
export type TrustchainResultType = keyof typeof TrustchainResultType

/** This installation is no member any more. */
export const TrustchainEjected = defineError('TrustchainEjected')
export const TrustchainNotAllowed = defineError('TrustchainNotAllowed')
/** The application has moved on to a new stream under a new key. */
export const TrustchainOutdated = defineError('TrustchainOutdated')
export const TrustchainNotFound = defineError('TrustchainNotFound')
export const NoTrustchainInitialized = defineError('NoTrustchainInitialized')
export const TrustchainAlreadyInitialized = defineError('TrustchainAlreadyInitialized')
export const TrustchainAlreadyInitializedWithOtherSeed = defineError(
  'TrustchainAlreadyInitializedWithOtherSeed',
)
/** Somebody joined since the user looked at the list of members. */
export const TrustchainMembersChanged = defineError('TrustchainMembersChanged')
/** Whether the removed one is out cannot be seen yet. */
export const TrustchainRemovalUnfinished = defineError('TrustchainRemovalUnfinished')

// When two installations pair by QR code.
export const InvalidDigitsError = defineError('InvalidDigitsError')
export const QRCodeProtocolError = defineError('QRCodeProtocolError')
/** `time` in milliseconds that the connection lasted. */
export const QRCodeWSClosed = defineError<{ time: number; [detail: string]: unknown }>(
  'QRCodeWSClosed',
)
