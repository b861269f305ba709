import { defineError } from '#core/errors/typed-error.ts'

/** CELO is missing, but a token of the account can pay the fee. */
export const CeloFeePayableInToken = defineError<{ ticker: string }>('CeloFeePayableInToken')
/** Celo takes no votes at present, as while it reckons the rewards of a day. */
export const CeloVotingBlocked = defineError('CeloVotingBlocked')
/** Others have given it all the votes that it may have. */
export const CeloGroupFull = defineError('CeloGroupFull')
/** It was made already, or its time has not come. */
export const CeloWithdrawalUnavailable = defineError('CeloWithdrawalUnavailable')
