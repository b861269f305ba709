import { exactNumber } from '#core/network/answer-fields.ts'
import type { Sides } from '../account.ts'
import { ONE_TRX_IN_SUN } from '../intent.ts'
import type { NodeAccount } from '../node/accounts.ts'

/** Amounts are in sun. */
export type FreezeState = {
  frozen: Sides<{ amount: bigint }>
  /** Free from the given time on. */
  unFrozen: Required<Sides<{ amount: bigint; expireTime: Date }[]>>
  /** Still the account's own, but others use what it brings. */
  delegatedFrozen: Sides<{ amount: bigint }>
  /** From before the chain changed how people stake. */
  legacyFrozen: Sides<{ amount: bigint; expiredAt: Date }>
  /** From then, too, and for others. */
  legacyDelegated: Sides<{ amount: bigint }>
  /** How many votes it can cast. */
  tronPower: number
  lastWithdrawnRewardDate?: Date
}

export function computeFreezeState(account: NodeAccount): FreezeState {
  const { frozenV2 = [], unfrozenV2 = [], frozen: [legacy] = [], account_resource = {} } = account
  const { frozen_balance_for_energy: legacyEnergy } = account_resource
  const sumFrozen = (wanted: string | undefined) =>
    toAmount(
      frozenV2
        .filter(({ type }) => type === wanted)
        .reduce((sum, { amount = 0 }) => sum + exactNumber.parse(amount), 0n),
    )
  const listUnfrozen = (isEnergy: boolean) =>
    unfrozenV2
      .filter(({ type }) => (type === 'ENERGY') === isEnergy)
      .map(({ unfreeze_amount = 0, unfreeze_expire_time }) => ({
        amount: exactNumber.parse(unfreeze_amount),
        expireTime: new Date(unfreeze_expire_time),
      }))
  const toLegacy = ({ frozen_balance, expire_time = 0 }: typeof legacy = {}) => {
    const stake = toAmount(frozen_balance)
    return stake && { ...stake, expiredAt: new Date(expire_time) }
  }

  const groups = {
    frozen: dropMissing({ bandwidth: sumFrozen(undefined), energy: sumFrozen('ENERGY') }),
    delegatedFrozen: dropMissing({
      bandwidth: toAmount(account.delegated_frozenV2_balance_for_bandwidth),
      energy: toAmount(account_resource.delegated_frozenV2_balance_for_energy),
    }),
    legacyFrozen: dropMissing({ bandwidth: toLegacy(legacy), energy: toLegacy(legacyEnergy) }),
    legacyDelegated: dropMissing({
      bandwidth: toAmount(account.delegated_frozen_balance_for_bandwidth),
      energy: toAmount(account_resource.delegated_frozen_balance_for_energy),
    }),
  }
  const staked = Object.values(groups).reduce((sum, sides) => sum + sumSides(sides), 0n)
  return {
    ...groups,
    unFrozen: { bandwidth: listUnfrozen(false), energy: listUnfrozen(true) },
    tronPower: Number(staked / ONE_TRX_IN_SUN),
    ...(account.latest_withdraw_time && {
      lastWithdrawnRewardDate: new Date(account.latest_withdraw_time),
    }),
  }
}

/** All that belongs to the account and cannot be sent. */
export function sumLocked({ unFrozen, ...state }: FreezeState) {
  const unfrozen = [...unFrozen.bandwidth, ...unFrozen.energy]
  const staked = [state.frozen, state.delegatedFrozen, state.legacyFrozen, state.legacyDelegated]
  return (
    staked.reduce((sum, sides) => sum + sumSides(sides), 0n) +
    unfrozen.reduce((sum, { amount }) => sum + amount, 0n)
  )
}

const sumSides = ({ bandwidth, energy }: Sides<{ amount: bigint }>): bigint =>
  (bandwidth?.amount ?? 0n) + (energy?.amount ?? 0n)

function toAmount(value: bigint | number | string = 0): { amount: bigint } | undefined {
  const amount = typeof value === 'bigint' ? value : exactNumber.parse(value)
  return amount > 0n ? { amount } : undefined
}

function dropMissing<Value>({
  bandwidth,
  energy,
}: Record<'bandwidth' | 'energy', Value | undefined>) {
  return { ...(bandwidth && { bandwidth }), ...(energy && { energy }) }
}
