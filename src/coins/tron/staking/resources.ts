import type { CoinApiContext } from '#core/model/coin-api.ts'
import { toTronAddress } from '../address.ts'
import { fetchAccount, fetchResources, fetchReward } from '../node/accounts.ts'
import { computeFreezeState } from './freeze-state.ts'
import { findRepresentativeName } from './representatives.ts'

/** Everything about the account that only Tron has. */
export async function computeTronResources(context: CoinApiContext, address: string) {
  const [account = {}, resources, unwithdrawnReward] = await Promise.all([
    fetchAccount(context, address),
    fetchResources(context, address),
    fetchReward(context, address),
  ])
  const votes = (account.votes ?? []).toSorted((one, other) => other.vote_count - one.vote_count)
  return {
    ...computeFreezeState(account),
    votes: await Promise.all(
      votes.map(async vote => {
        const voted = toTronAddress(vote.vote_address)
        const name = await findRepresentativeName(context, voted)
        return { address: voted, voteCount: vote.vote_count, ...(name && { name }) }
      }),
    ),
    energy: resources.energyLimit - resources.energyUsed,
    bandwidth: {
      freeUsed: resources.freeNetUsed,
      freeLimit: resources.freeNetLimit,
      gainedUsed: resources.netUsed,
      gainedLimit: resources.netLimit,
    },
    unwithdrawnReward,
  }
}
