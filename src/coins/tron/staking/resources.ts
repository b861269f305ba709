import type { CoinApiContext } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { toTronAddress } from '../address.ts'
import { fetchAccount, fetchResources, fetchReward } from '../node/accounts.ts'
import { computeFreezeState } from './freeze-state.ts'
import { findRepresentativeName } from './representatives.ts'

/**
 * Everything about the account that only Tron has. What is only shown is left out while nobody tells it: the
 * account can do without.
 */
export async function computeTronResources(context: CoinApiContext, address: string) {
  const [account = {}, resources, unwithdrawnReward] = await Promise.all([
    fetchAccount(context, address),
    ifTold(fetchResources(context, address)),
    ifTold(fetchReward(context, address)),
  ])
  const votes = (account.votes ?? []).toSorted((one, other) => other.vote_count - one.vote_count)
  return {
    ...computeFreezeState(account),
    votes: await Promise.all(
      votes.map(async vote => {
        const voted = toTronAddress(vote.vote_address)
        const name = await ifTold(findRepresentativeName(context, voted))
        return { address: voted, voteCount: vote.vote_count, ...(name && { name }) }
      }),
    ),
    ...(resources && {
      energy: resources.energyLimit - resources.energyUsed,
      bandwidth: {
        freeUsed: resources.freeNetUsed,
        freeLimit: resources.freeNetLimit,
        gainedUsed: resources.netUsed,
        gainedLimit: resources.netLimit,
      },
    }),
    ...(unwithdrawnReward !== undefined && { unwithdrawnReward }),
  }
}
