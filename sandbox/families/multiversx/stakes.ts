import { readCall, readNumber } from './read-transaction.ts'

export const DAY = 24 * 60 * 60 * 1000
/** From taking back to withdrawing. */
export const UNBONDING_TIME = 10 * DAY
/** Of a stake, paid each day: 7.3 % a year. */
const DAILY_SHARE = 5000n

export type StakingCall = { value: string; data?: string | undefined; time: number }

export type Stake = {
  active: bigint
  rewards: bigint
  leaving: { amount: bigint; freeAt: number }[]
}

/** What a provider owes an account after its calls, the latest one included. */
export function readStake(calls: StakingCall[], now: number): Stake {
  let [active, rewards, day] = [0n, 0n, 0]
  let leaving: Stake['leaving'] = []
  const goOn = (time: number) => {
    const today = Math.floor(time / DAY)
    rewards += (active / DAILY_SHARE) * BigInt(day ? today - day : 0)
    day = today
  }
  for (const { value, data, time } of calls) {
    goOn(time)
    const [name, amount] = readCall(data)
    if (name === 'delegate') active += BigInt(value)
    if (name === 'unDelegate') {
      active -= readNumber(amount)
      leaving.push({ amount: readNumber(amount), freeAt: time + UNBONDING_TIME })
    }
    if (name === 'reDelegateRewards') active += rewards
    if (name === 'claimRewards' || name === 'reDelegateRewards') rewards = 0n
    if (name === 'withdraw') leaving = leaving.filter(({ freeAt }) => freeAt > time)
  }
  goOn(now)
  return { active, rewards, leaving }
}

const ONE = 10n ** 18n

/** What a call pays to its caller, and what it stakes anew. The contract fails with a reason. */
export function runCall(
  { active, rewards, leaving }: Stake,
  { value, data, time }: StakingCall,
): { paid: bigint; staked: bigint } {
  const [name, amount] = readCall(data)
  const free = leaving.filter(({ freeAt }) => freeAt <= time)
  const rest = active - readNumber(amount)
  switch (name) {
    case 'delegate':
      if (BigInt(value) < ONE) throw new Error('delegate value must be higher than minimum')
      return { paid: 0n, staked: BigInt(value) }
    case 'unDelegate':
      if (rest < 0n || readNumber(amount) <= 0n) throw new Error('invalid value to undelegate')
      if (rest > 0n && rest < ONE) throw new Error('do not leave dust behind')
      return { paid: 0n, staked: 0n }
    case 'claimRewards':
      return { paid: rewards, staked: 0n }
    case 'reDelegateRewards':
      if (rewards <= 0n) throw new Error('no rewards to redelegate')
      return { paid: 0n, staked: rewards }
    case 'withdraw':
      if (free.length === 0) throw new Error('nothing to unBond')
      return { paid: free.reduce((sum, one) => sum + one.amount, 0n), staked: 0n }
    default:
      throw new Error('invalid function')
  }
}
