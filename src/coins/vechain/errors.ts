import { defineError } from '#core/errors/typed-error.ts'

/** It pays the fees, whatever is sent. */
export const NotEnoughVTHO = defineError('NotEnoughVTHO')
/** The network would refuse the payment, and so cannot tell what it costs. */
export const ImpossibleToCalculateAmountAndFees = defineError('ImpossibleToCalculateAmountAndFees')
