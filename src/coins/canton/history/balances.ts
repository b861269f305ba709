import type { Asset, Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { readCantonConfig } from '../config.ts'
import { type BalanceRecord, fetchBalances } from '../node/gateway.ts'

/** The coin comes first. */
export async function getBalance(context: CoinApiContext, address: string): Promise<Balance[]> {
  const [records, { nativeInstrumentId }] = await Promise.all([
    fetchBalances(context, address),
    readCantonConfig(context),
  ])
  return sumBalances(records, nativeInstrumentId)
}

/** Free and locked coins come apart. */
export function sumBalances(records: BalanceRecord[], nativeInstrumentId: string): Balance[] {
  const sums = new Map<string, Required<Pick<Balance, 'value' | 'asset' | 'locked'>>>([
    ['', { value: 0n, asset: { type: 'native' }, locked: 0n }],
  ])
  for (const { instrument_id: id, admin_id: admin = '', amount, locked } of records) {
    const isNative = id === nativeInstrumentId
    const key = isNative ? '' : `${id} ${admin}`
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
