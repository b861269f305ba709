import { defineError } from '#core/errors/typed-error.ts'

export const HederaRecipientInvalidChecksum = defineError('HederaRecipientInvalidChecksum')
/** It is deleted, or nobody has it. */
export const HederaRecipientNotFound = defineError('HederaRecipientNotFound')
/** The account takes only what its own key has signed, too. */
export const HederaRecipientMustSign = defineError('HederaRecipientMustSign')
export const HederaInsufficientFundsForAssociation = defineError<{ requiredWorthInUSD: number }>(
  'HederaInsufficientFundsForAssociation',
)
export const HederaTokenRequired = defineError('HederaTokenRequired')
/** Accepting it once more would fail and cost the fee. */
export const HederaTokenAcceptedAlready = defineError('HederaTokenAcceptedAlready')
/** It may still have room for tokens that it has not asked for. */
export const HederaRecipientTokenAssociationRequired = defineError(
  'HederaRecipientTokenAssociationRequired',
)
/** It takes none that it has not asked for. */
export const HederaTransferWillFail = defineError('HederaTransferWillFail')
/** By the token's issuer. */
export const HederaRecipientBarred = defineError('HederaRecipientBarred')
export const HederaRecipientTokenAssociationUnverified = defineError(
  'HederaRecipientTokenAssociationUnverified',
)
export const HederaRecipientEvmAddressVerificationRequired = defineError(
  'HederaRecipientEvmAddressVerificationRequired',
)
/** Contracts know the account by an address that does not follow from its number. */
export const HederaEvmAddressRequired = defineError('HederaEvmAddressRequired')
/** Whoever sends the token pays its issuer, beside the network. */
export const HederaTokenTakesFees = defineError<{ fees: string }>('HederaTokenTakesFees')
export const HederaRedundantStakingNodeIdError = defineError('HederaRedundantStakingNodeIdError')
export const HederaInvalidStakingNodeIdError = defineError('HederaInvalidStakingNodeIdError')
export const HederaNoStakingRewardsError = defineError('HederaNoStakingRewardsError')
export const HederaMemoExceededSizeError = defineError<{ maxLength: number }>(
  'HederaMemoExceededSizeError',
)
/** The network has taken the transaction, and then not done it. Its fee is gone. */
export const HederaTransactionFailed = defineError<{ reason: string }>('HederaTransactionFailed')
