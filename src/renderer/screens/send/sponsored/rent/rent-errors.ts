import { defineError } from '#core/errors/typed-error.ts'

/** The family no longer offers it. */
export const SponsoredFeeUnavailable = defineError('SponsoredFeeUnavailable')
/** The service would get the payment when it no longer takes it. */
export const RentPaymentTooLate = defineError('RentPaymentTooLate')
/** An earlier payment may still bring energy. */
export const EarlierRentPending = defineError('EarlierRentPending')
/** It was there, but not used in time: now the transfer would burn the sender's own coins. */
export const RentedEnergyLapsed = defineError('RentedEnergyLapsed')
