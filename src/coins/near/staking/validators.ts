import type { CoinApiContext, Page, Validator } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { fetchValidators, validator } from '../node/indexer.ts'

export async function getValidators(
  context: CoinApiContext,
  cursor?: string,
): Promise<Page<Validator>> {
  const { data, meta } = await fetchValidators(context, cursor)
  const items = await readRecords('near validators', data ?? [], (record): Validator[] => {
    const { account_id: address, name, logo, ...figures } = validator.parse(record)
    const { current_epoch_stake: balance, fee_numerator: fee, fee_denominator: whole } = figures
    // Only a pool's contract tells a fee. To an account without one, the network gives stakes back.
    if (typeof fee !== 'number' || !whole) return []
    return [
      {
        address,
        ...(name && { name }),
        ...(logo && { logo }),
        ...(balance && { balance }),
        commissionRate: String(fee / whole),
      },
    ]
  })
  return { items, ...(meta?.next_page && { next: meta.next_page }) }
}
