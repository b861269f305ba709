import { createAsyncCache } from '#core/async/async-cache.ts'
import type { Page, Validator } from '#core/model/coin-api.ts'
import { getCommittee } from '../node/ask-node.ts'

/** Of each address: its stake in microcredits, whether it takes more, and its commission in percent. */
export const readCommittee = createAsyncCache(getCommittee, currencyId => currencyId, {
  ttl: 60_000,
})

/** In microcredits. The chain shares out a twentieth of it in a year. */
const STARTING_SUPPLY = 1_500_000_000_000_000
const YEARLY_SHARE = 0.05
/** Of all stakes: who has more earns nothing. */
const LARGEST_SHARE = 0.25

export async function listValidators(currencyId: string): Promise<Page<Validator>> {
  const members = Object.entries(await readCommittee(currencyId))
  const all = members.reduce((sum, [, [stake]]) => sum + Number(stake), 0)
  const items = members.map(([address, [balance, isOpen, commission]]): Validator => {
    const isTooLarge = Number(balance) > all * LARGEST_SHARE
    const rate = isTooLarge ? 0 : (STARTING_SUPPLY * YEARLY_SHARE) / all
    return {
      address,
      balance,
      commissionRate: String(commission / 100),
      apy: rate * (1 - commission / 100),
      details: { isOpen },
    }
  })
  return { items }
}
