import { defineError } from '#core/errors/typed-error.ts'

/** In ADA: the chain takes no smaller output. */
export const CardanoMinAmountError = defineError<{ amount: string }>('CardanoMinAmountError')
/** In ADA: whoever delegates for the first time leaves a deposit. */
export const CardanoStakeKeyDepositError = defineError<{ depositAmount: string }>(
  'CardanoStakeKeyDepositError',
)
export const CardanoNotEnoughFunds = defineError('CardanoNotEnoughFunds')
export const CardanoInvalidPoolId = defineError('CardanoInvalidPoolId')
export const CardanoFeeHigh = defineError('CardanoFeeHigh')
export const CardanoFeeTooHigh = defineError('CardanoFeeTooHigh')
export const CardanoInvalidProtoParams = defineError('CardanoInvalidProtoParams')
export const CardanoMemoExceededSizeError = defineError('CardanoMemoExceededSizeError')
/** It spends too many outputs, or moves too many tokens, for one transaction. */
export const CardanoTransactionTooLarge = defineError('CardanoTransactionTooLarge')
/** Rewards can leave only when the account's vote was given away before. */
export const CardanoVoteRequired = defineError('CardanoVoteRequired')
