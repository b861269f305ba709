import type { Account } from '#core/model/account.ts'
import { DEFAULT_GAS_PRICE, DEFAULT_MAX_GAS } from '../gas.ts'

// In octas.

const APT = 100_000_000n

/** Pools take no less, so that what somebody leaves there can always be taken back. */
export const MINIMUM_STAKE = 11n * APT
/** For who has more than the minimum in the pool already. */
export const MINIMUM_ADDITION = APT

/**
 * What somebody has in a pool is staked, unlocking or unlocked: in each of these states nothing, or at
 * least this much. The chain moves more than it was told, even everything, to keep it so.
 */
export const MINIMUM_SHARE = 10n * APT

/** Stays in the account when everything is staked: taking it back costs fees. */
export const STAKING_RESERVE = APT / 20n

export const canStake = ({ spendableBalance }: Account): boolean =>
  spendableBalance.gt(String(MINIMUM_STAKE + DEFAULT_MAX_GAS * DEFAULT_GAS_PRICE))
