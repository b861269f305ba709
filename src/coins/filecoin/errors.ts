import { defineError } from '#core/errors/typed-error.ts'

/** Token contracts know only addresses that have an Ethereum form. */
export const InvalidRecipientForTokenTransfer = defineError('InvalidRecipientForTokenTransfer')
export const FilecoinFeeEstimationFailed = defineError('FilecoinFeeEstimationFailed')
