import { defineError } from '#core/errors/typed-error.ts'

export const XrpInvalidDestinationTag = defineError('XrpInvalidDestinationTag')
/** The recipient tells its customers apart by it, and may lose a payment without one. */
export const XrpDestinationTagRequired = defineError('XrpDestinationTagRequired')
/** Other keys than the device's will be able to pay from the account. */
export const XrpKeysChange = defineError('XrpKeysChange')
