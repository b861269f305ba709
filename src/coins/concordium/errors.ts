import { defineError } from '#core/errors/typed-error.ts'

export const ConcordiumMemoTooLong = defineError<{ maxLength: number }>('ConcordiumMemoTooLong')

// Some tokens name the accounts that may have them, or those that may not.
export const ConcordiumTokenPaused = defineError('ConcordiumTokenPaused')
export const ConcordiumAccountNotAllowed = defineError('ConcordiumAccountNotAllowed')
export const ConcordiumAccountDenied = defineError('ConcordiumAccountDenied')
export const ConcordiumTokenRestrictionsUnverified = defineError(
  'ConcordiumTokenRestrictionsUnverified',
)
type Ticker = { ticker: string }
export const ConcordiumRecipientRestrictionsUnverified = defineError<Ticker>(
  'ConcordiumRecipientRestrictionsUnverified',
)
export const ConcordiumRecipientAccountNotFound = defineError<Ticker>(
  'ConcordiumRecipientAccountNotFound',
)
export const ConcordiumRecipientDenied = defineError<Ticker>('ConcordiumRecipientDenied')
export const ConcordiumRecipientNotAllowed = defineError<Ticker>('ConcordiumRecipientNotAllowed')
export const ConcordiumInvalidTokenTransfer = defineError<{ reason: string }>(
  'ConcordiumInvalidTokenTransfer',
)
export const ConcordiumTokenDecimalsUnsupported = defineError<{
  decimals: string
  maxDecimals: string
}>('ConcordiumTokenDecimalsUnsupported')

/** The identity app has answered with what opens somebody else's account. */
export const ConcordiumForeignCredential = defineError('ConcordiumForeignCredential')
/** Its own words are the message. */
export const ConcordiumIdentityAppError = defineError<{ code: number }>(
  'ConcordiumIdentityAppError',
)
/** Nobody knows yet whether the account is open. */
export const ConcordiumCredentialPending = defineError('ConcordiumCredentialPending')
/** The proxy opens only so many in a while. */
export const ConcordiumTooManyAccounts = defineError('ConcordiumTooManyAccounts')
