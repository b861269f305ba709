import { defineError } from '#core/errors/typed-error.ts'

type Limit = { formattedAmount: string }

export const MultiversXMinDelegatedAmountError = defineError<Limit>(
  'MultiversXMinDelegatedAmountError',
)
export const MultiversXMinUndelegatedAmountError = defineError<Limit>(
  'MultiversXMinUndelegatedAmountError',
)
export const MultiversXDelegationBelowMinimumError = defineError<Limit>(
  'MultiversXDelegationBelowMinimumError',
)
export const NotEnoughEGLDForFees = defineError<{ fee: string }>('NotEnoughEGLDForFees')
export const MultiversXGuardedAccountError = defineError('MultiversXGuardedAccountError')
