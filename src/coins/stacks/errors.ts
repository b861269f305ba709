import { defineError } from '#core/errors/typed-error.ts'

export const StacksMemoTooLong = defineError('StacksMemoTooLong')
/** The last blocks of a cycle settle the next one. A call in them fails, and costs its fee. */
export const StacksStakeInPreparePhase = defineError('StacksStakeInPreparePhase')
export const StacksPoolRequired = defineError('StacksPoolRequired')
export const StacksInvalidPoolAddress = defineError('StacksInvalidPoolAddress')
export const StacksInvalidNumCycles = defineError<{ min: number; max: number }>(
  'StacksInvalidNumCycles',
)
/** An account has one stake at most. */
export const StacksAlreadyStaked = defineError('StacksAlreadyStaked')
export const StacksNotStaked = defineError('StacksNotStaked')
/** Whoever asks for such a "message" could take the money. */
export const StacksMessageIsTransaction = defineError('StacksMessageIsTransaction')
