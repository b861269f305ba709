import { hashOf } from '../../services/hash.ts'

/** The coin, as the fungible asset that it is by now. */
export const APT = `0x${'a'.padStart(64, '0')}`

export type Stake = { active: bigint; pendingInactive: bigint; inactive: bigint; endsAt: number }

export type Pool = { address: string; name: string; commission: number }

export type State = {
  sequences: Map<string, number>
  /** By owner and asset. */
  holdings: Map<string, bigint>
  /** By pool and delegator. */
  stakes: Map<string, Stake>
}

/** Seconds after which a pool gives back what was unlocked; a real one takes weeks. */
const POOL_PERIOD = 600

export const now = (): number => Math.floor(Date.now() / 1000)

export const getNextUnlock = (): number => (Math.floor(now() / POOL_PERIOD) + 1) * POOL_PERIOD

export const getHolding = ({ holdings }: State, owner: string, asset: string): bigint =>
  holdings.get(`${owner} ${asset}`) ?? 0n

export function listHoldings({ holdings }: State, owner: string) {
  return [...holdings]
    .filter(([key, amount]) => key.startsWith(`${owner} `) && amount > 0n)
    .map(([key, amount]) => ({ asset: key.split(' ')[1] ?? '', amount }))
}

/** As it is by now: what waited for the end of a period has become free. */
export function getStake({ stakes }: State, pool: string, delegator: string): Stake {
  const stake = stakes.get(`${pool} ${delegator}`)
  if (!stake) return { active: 0n, pendingInactive: 0n, inactive: 0n, endsAt: 0 }
  if (stake.pendingInactive === 0n || stake.endsAt > now()) return { ...stake }
  return { ...stake, pendingInactive: 0n, inactive: stake.inactive + stake.pendingInactive }
}

export const getStore = (owner: string, asset: string): string => `0x${hashOf(`${owner} ${asset}`)}`
