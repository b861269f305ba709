import { defineError } from '#core/errors/typed-error.ts'

export const AleoServiceMissing = defineError('AleoServiceMissing')
/** What is to be signed is not what the user wants. */
export const AleoForeignRequest = defineError('AleoForeignRequest')
/** The same, and the service has the signature already. */
export const AleoForeignSignature = defineError<{ mayBeSent: true }>('AleoForeignSignature')
export const AleoBroadcastRejected = defineError<{ reason: string }>('AleoBroadcastRejected')
export const AleoDeviceError = defineError('AleoDeviceError')
/** The private balance has never been read. */
export const AleoPrivateBalanceUnknown = defineError('AleoPrivateBalanceUnknown')
export const AleoFeeRecordRequired = defineError('AleoFeeRecordRequired')
/** The private balance lies in more records than one payment can spend. */
export const AleoAmountTooLargeForTransaction = defineError<{ most: string }>(
  'AleoAmountTooLargeForTransaction',
)

export const AleoNoClaimableUnbondedFunds = defineError('AleoNoClaimableUnbondedFunds')
/** The stake was made elsewhere, and somebody else gets it back. */
export const AleoForeignWithdrawal = defineError<{ address: string }>('AleoForeignWithdrawal')
export const AleoBondAmountTooLow = defineError<{ least: string }>('AleoBondAmountTooLow')
export const AleoStakeAmountTooLow = defineError<{ least: string }>('AleoStakeAmountTooLow')
export const AleoClosedValidator = defineError('AleoClosedValidator')
export const AleoUnbondingValidator = defineError('AleoUnbondingValidator')
export const AleoAlreadyBondedElsewhere = defineError('AleoAlreadyBondedElsewhere')
/** Warnings. */
export const AleoWholeStakeUnbonds = defineError<{ amount: string }>('AleoWholeStakeUnbonds')
export const AleoUnbondingStartsAnew = defineError<{ amount: string }>('AleoUnbondingStartsAnew')
