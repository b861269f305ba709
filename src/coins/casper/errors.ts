import { defineError } from '#core/errors/typed-error.ts'

export const CasperInvalidTransferId = defineError<{ maxTransferId: string }>(
  'CasperInvalidTransferId',
)
export const InvalidMinimumAmount = defineError<{ minAmount: string }>('InvalidMinimumAmount')
export const MayBlockAccount = defineError<{ minAmount: string }>('MayBlockAccount')
