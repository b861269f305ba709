import { defineError } from '#core/errors/typed-error.ts'

/** Taking back what is staked costs a fee, too. */
export const IconStakingFundsWarning = defineError('IconStakingFundsWarning')
