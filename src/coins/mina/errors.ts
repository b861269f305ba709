import { defineError } from '#core/errors/typed-error.ts'

export const MinaMemoTooLong = defineError('MinaMemoTooLong')
export const MinaAccountCreationFeeWarning = defineError<{ fee: string }>(
  'MinaAccountCreationFeeWarning',
)
export const MinaAmountBelowAccountCreationFee = defineError<{ amount: string }>(
  'MinaAmountBelowAccountCreationFee',
)
