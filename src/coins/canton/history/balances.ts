import type { Asset, Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { type CantonConfig, isNativeInstrument, readCantonConfig } from '../config.ts'
import { type BalanceRecord, fetchBalances } from '../node/gateway.ts'

/** The coin comes first. */
export async function getBalance(context: CoinApiContext, address: string): Promise<Balance[]> {
  const [records, config] = await Promise.all([
    fetchBalances(context, address),
    readCantonConfig(context),
  ])
  return sumBalances(records, config)
}

/** Free and locked coins come apart. */
function sumBalances(records: BalanceRecord[], config: CantonConfig): Balance[] {
  const sums = new Map<string, Required<Pick<Balance, 'value' | 'asset' | 'locked'>>>([
    ['', { value: 0n, asset: { type: 'native' }, locked: 0n }],
  ])
  for (const { instrument_id: id, admin_id: admin = '', amount, locked } of records) {
    const key = isNativeInstrument(config, id, admin) ? '' : `${id} ${admin}`
    const sum = sums.get(key) ?? { value: 0n, asset: toAsset(id, admin), locked: 0n }
    const value = BigInt(amount)
    sums.set(key, {
      ...sum,
      value: sum.value + value,
      locked: sum.locked + (locked ? value : 0n),
    })
  }
  return [...sums.values()]
}

export const toAsset = (id: string, admin: string): Asset => ({
  type: 'token',
  assetReference: id,
  assetOwner: admin,
})
