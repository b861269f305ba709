import type { CoinApiContext, Page, Validator } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { baker, LARGEST_PAGE, listBakers } from '../node/ask-indexer.ts'

export type BakerDetails = {
  /** Of the rewards of those who stake with him; nothing when he takes no stakes. */
  stakingFee?: number
}

export async function getValidators(
  context: CoinApiContext,
  cursor = '0',
): Promise<Page<Validator>> {
  const bakers = await listBakers(context, Number(cursor))
  const items = await readRecords('tezos validators', bakers, (record): Validator[] => {
    const { address, alias, limitOfStakingOverBaking: limit, ...figures } = baker.parse(record)
    const { edgeOfBakingOverStaking, stakedBalance, externalStakedBalance } = figures
    const details: BakerDetails = limit
      ? { stakingFee: (edgeOfBakingOverStaking ?? 1e9) / 1e9 }
      : {}
    const balance = stakedBalance + externalStakedBalance
    return [{ address, ...(alias && { name: alias }), balance, details }]
  })
  const isLast = bakers.length < LARGEST_PAGE
  return { items, ...(!isLast && { next: String(Number(cursor) + bakers.length) }) }
}
