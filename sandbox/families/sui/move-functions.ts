import { STAKED_SUI, SUI } from './holdings.ts'
import type { MoveFunction } from './run-transaction.ts'
import { findPool, getRate, pools } from './staking-pools.ts'

const MINIMUM_STAKE = 10n ** 9n

/** Those of the chain's own contracts that a wallet calls, by name. */
export const moveFunctions: Record<string, MoveFunction> = {
  redeem_funds: (stage, funds) => [{ ...stage.use(funds) }],

  send_funds(stage, coin, owner) {
    const { type, value } = stage.use(coin)
    stage.holdings.changeFunds(stage.getAddress(owner), type, value)
    return undefined
  },

  destroy_zero(stage, coin) {
    if (stage.use(coin).value > 0n) throw new Error('the coin is not empty')
    return undefined
  },

  /** Of a stake. */
  split(stage, whole, amount) {
    const stake = stage.getThing(whole)
    const part = stage.split(stake, stage.getAmount(amount))
    if (part.value < MINIMUM_STAKE || stake.value < MINIMUM_STAKE) {
      throw new Error('the stake is too small')
    }
    return [part]
  },

  request_add_stake(stage, _system, coin, validator) {
    const { value } = stage.use(coin)
    const pool = findPool(stage.getAddress(validator))
    if (!pool || value < MINIMUM_STAKE) throw new Error('the validator takes no such stake')
    const activationEpoch = stage.epoch + 1n
    stage.holdings.put(stage.sender, { type: STAKED_SUI, value, poolId: pool.id, activationEpoch })
    const json = { validator_address: pool.validator, amount: String(value) }
    stage.events.push({ type: 'StakingRequestEvent', json })
    return undefined
  },

  request_withdraw_stake(stage, _system, stake) {
    const { value, poolId, activationEpoch = 0n } = stage.use(stake)
    const pool = pools.find(({ id }) => id === poolId)
    if (!pool) throw new Error('this is no stake')
    const isEarning = activationEpoch <= stage.epoch
    const worth = isEarning
      ? (value * getRate(pool, stage.epoch).suiAmount) / getRate(pool, activationEpoch).suiAmount
      : value
    stage.holdings.put(stage.sender, { type: SUI, value: worth })
    const json = { validator_address: pool.validator, principal_amount: String(value) }
    stage.events.push({ type: 'UnstakingRequestEvent', json })
    return undefined
  },
}
