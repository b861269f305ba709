import { defineError } from '#core/errors/typed-error.ts'

/** The node refused to pass a signed transaction on. */
export const SolanaSendFailed = defineError('SolanaSendFailed')

// Of a recipient
export const SolanaAddressIsTokenAccount = defineError('SolanaAddressIsTokenAccount')
export const SolanaAddressOffCurve = defineError('SolanaAddressOffCurve')
export const SolanaRecipientIsSenderTokenAccount = defineError(
  'SolanaRecipientIsSenderTokenAccount',
)
export const SolanaRecipientIsTokenAccount = defineError('SolanaRecipientIsTokenAccount')
export const SolanaRecipientMemoIsRequired = defineError('SolanaRecipientMemoIsRequired')
export const SolanaRecipientNotFunded = defineError('SolanaRecipientNotFunded')
export const SolanaRecipientUnsupportedAccount = defineError('SolanaRecipientUnsupportedAccount')
export const SolanaRecipientBelowRent = defineError<{ minimumAmount: string }>(
  'SolanaRecipientBelowRent',
)
export const SolanaMemoIsTooLong = defineError<{ maxLength: number }>('SolanaMemoIsTooLong')

// Of a token
export const SolanaFeeBalanceTooLow = defineError<{
  fees: string
  ticker: string
  cryptoName: string
  links: string[]
}>('SolanaFeeBalanceTooLow')
export const SolanaTokenAccountFrozen = defineError('SolanaTokenAccountFrozen')
export const SolanaTokenAccountMintMismatch = defineError('SolanaTokenAccountMintMismatch')
export const SolanaTokenAccountMissing = defineError('SolanaTokenAccountMissing')
export const SolanaTokenAccountWillBeCreated = defineError('SolanaTokenAccountWillBeCreated')
export const SolanaTokenNonTransferable = defineError('SolanaTokenNonTransferable')
/** No service tells the device whose a token account is. */
export const SolanaTokenOwnerUnknown = defineError('SolanaTokenOwnerUnknown')

// Of a stake
export const SolanaInvalidValidator = defineError('SolanaInvalidValidator')
export const SolanaStakeAlreadyDelegated = defineError('SolanaStakeAlreadyDelegated')
export const SolanaStakeAuthorityMissing = defineError('SolanaStakeAuthorityMissing')
export const SolanaStakeBelowMinimum = defineError<{ minimumAmount: string }>(
  'SolanaStakeBelowMinimum',
)
export const SolanaStakeDelegateMismatch = defineError('SolanaStakeDelegateMismatch')
export const SolanaStakeNotActive = defineError('SolanaStakeNotActive')
export const SolanaStakeNothingToWithdraw = defineError('SolanaStakeNothingToWithdraw')
export const SolanaWithdrawAuthorityMissing = defineError('SolanaWithdrawAuthorityMissing')

/** Ends a choice that has a case for all that can come. */
export function assertUnreachable(_value: never): never {
  throw new Error('unreachable assertion failed')
}
