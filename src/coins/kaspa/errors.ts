import { defineError } from '#core/errors/typed-error.ts'

export const KaspaAmountBelowDust = defineError('KaspaAmountBelowDust')
/** One transaction cannot spend so many outputs, although the balance would do. */
export const KaspaUtxoLimitExceeded = defineError('KaspaUtxoLimitExceeded')
/** Not everything can be sent in one transaction. */
export const KaspaUtxoLimitWarning = defineError('KaspaUtxoLimitWarning')
/** The device and the node take plain numbers, which are not exact beyond. */
export const KaspaAmountTooLarge = defineError('KaspaAmountTooLarge')
