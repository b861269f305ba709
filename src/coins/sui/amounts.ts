import type { AccountLike } from '#core/model/account.ts'

// In MIST, the smallest unit.

export const MIST_PER_SUI = 1_000_000_000n
/** The chain takes no smaller stake, and leaves none behind. */
export const MINIMUM_STAKE = MIST_PER_SUI
/** The most that a transaction about stakes may cost, and what a full stake leaves for the way back. */
export const STAKING_GAS = MIST_PER_SUI / 10n

export const suiHasMinimumStakeBalance = ({ balance }: Pick<AccountLike, 'balance'>): boolean =>
  balance.gte(String(MINIMUM_STAKE))
