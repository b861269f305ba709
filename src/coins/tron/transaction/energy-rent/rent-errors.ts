import { defineError } from '#core/errors/typed-error.ts'

/** Nobody lends energy for such a transaction. */
export const EnergyRentNotApplicableError = defineError('EnergyRentNotApplicableError')
export const EnergyRentInsufficientBalance = defineError('EnergyRentInsufficientBalance')
/** It was paid for, and may still come. */
export const EnergyRentTimeout = defineError<{ paymentTxId: string }>('EnergyRentTimeout')

/**
 * What the service offers is not what the user agreed to. `payCoinAmt` is a price that the user could
 * still agree to, in USDT.
 */
export const EnergyRentError = defineError<{
  rule?: 'ceiling' | 'payCoin' | 'payment'
  payCoinAmt?: string
  orderId?: string
}>('EnergyRentError')
