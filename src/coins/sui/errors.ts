import { defineError } from '#core/errors/typed-error.ts'

export const SuiStakeBelowMinimum = defineError('SuiStakeBelowMinimum')
/** Taking the stake back needs gas, too. */
export const SuiLowBalanceAfterStake = defineError('SuiLowBalanceAfterStake')
export const SuiStakedObjectNotFound = defineError('SuiStakedObjectNotFound')
export const SuiUnstakeBelowMinimum = defineError('SuiUnstakeBelowMinimum')
export const SuiUnstakeAboveStaked = defineError('SuiUnstakeAboveStaked')
export const SuiUnstakeRemainderBelowMinimum = defineError('SuiUnstakeRemainderBelowMinimum')
