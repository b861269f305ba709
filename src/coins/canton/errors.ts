import { defineError } from '#core/errors/typed-error.ts'

/** Each payment takes some of the coins that an account has received, and so many are too many for one. */
export const TooManyUtxosCritical = defineError('TooManyUtxosCritical')
export const TooManyUtxosWarning = defineError('TooManyUtxosWarning')
/** The network does not know the account by the device's key any more, or not yet. */
export const TopologyChangeError = defineError('TopologyChangeError')
export const TransferOfferExpiredError = defineError('TransferOfferExpiredError')
/** Somebody has accepted, refused or taken it back. */
export const TransferOfferGoneError = defineError('TransferOfferGoneError')
export const CantonAmountTooFine = defineError('CantonAmountTooFine')
