import { defineError } from '#core/errors/typed-error.ts'

export const TronInvalidPayloadError = defineError('TronInvalidPayloadError')
/** The device reads each part of a transaction at once. */
export const TronTransactionTooLong = defineError('TronTransactionTooLong')
/** The token's contract would keep the fee and move nothing. */
export const TronTokenRefused = defineError<{ reason: string }>('TronTokenRefused')
/** A warning: whoever gets the right to sign can take everything. */
export const TronKeysChange = defineError('TronKeysChange')
export const TronMemoWithToken = defineError('TronMemoWithToken')
export const TronMemoTooLong = defineError('TronMemoTooLong')
export const TronVotesRequired = defineError('TronVotesRequired')
export const TronNotEnoughVotes = defineError<{ tronPower: number }>('TronNotEnoughVotes')
/** The device reads a vote at once, and has room for five. */
export const TronTooManyVotes = defineError('TronTooManyVotes')
export const TronNoReward = defineError('TronNoReward')
/** The chain pays rewards once a day. */
export const TronRewardClaimedToday = defineError('TronRewardClaimedToday')
export const TronNothingToWithdraw = defineError('TronNothingToWithdraw')
