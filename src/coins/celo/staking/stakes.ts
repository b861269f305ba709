import type { Stake, Validator } from '#core/model/coin-api.ts'
import type { CeloValidatorGroup } from '../account.ts'
import type { LockedCelo } from './locked-celo.ts'

/** Votes first, then what was unlocked. */
export function getCeloStakePositions(
  address: string,
  { votes, withdrawals }: LockedCelo,
): Stake[] {
  const now = BigInt(Math.floor(Date.now() / 1000))
  const asset = { type: 'native' }
  return [
    ...votes.map(({ validatorGroup, amount, type, index, activatable, revokable }) => ({
      uid: `${address}:${validatorGroup}:${type}`,
      address,
      delegate: validatorGroup,
      state: type === 'active' ? 'active' : 'activating',
      actions: revokable ? ['undelegate'] : [],
      asset,
      amount,
      details: { voteType: type, index, activatable, revokable },
    })),
    ...withdrawals.map(({ value, time, index }) => ({
      uid: `${address}:withdrawal:${index}`,
      address,
      state: time <= now ? 'withdrawable' : 'deactivating',
      actions: time <= now ? ['withdraw'] : [],
      asset,
      amount: value,
      details: { index, availableAt: Number(time) },
    })),
  ]
}

export function toValidator({ address, name, votes }: CeloValidatorGroup): Validator {
  return { address, name, balance: BigInt(votes.toFixed(0)) }
}
