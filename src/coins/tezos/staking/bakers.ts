import type { CoinApiContext, Page, Validator } from '#core/model/coin-api.ts'
import { LARGEST_PAGE, listBakers } from '../node/ask-indexer.ts'

export type BakerDetails = {
  /** Of the rewards of those who stake with him; nothing when he takes no stakes. */
  stakingFee?: number
}

export async function getValidators(
  context: CoinApiContext,
  cursor = '0',
): Promise<Page<Validator>> {
  const bakers = await listBakers(context, Number(cursor))
  const items = bakers.map((baker): Validator => {
    const { address, alias, limitOfStakingOverBaking: limit, edgeOfBakingOverStaking } = baker
    const details: BakerDetails = limit
      ? { stakingFee: (edgeOfBakingOverStaking ?? 1e9) / 1e9 }
      : {}
    return {
      address,
      ...(alias && { name: alias }),
      balance: baker.stakedBalance + baker.externalStakedBalance,
      details,
    }
  })
  const isLast = bakers.length < LARGEST_PAGE
  return { items, ...(!isLast && { next: String(Number(cursor) + bakers.length) }) }
}
