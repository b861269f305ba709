import { defineError } from '#core/errors/typed-error.ts'

/** What the service shows cannot be true, or is less than it has shown before. */
export const InvalidTrustchain = defineError('InvalidTrustchain')
