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
  const begin = (asset: Asset) => ({ value: 0n, asset, locked: 0n, isUntold: false })
  const sums = new Map([['', begin({ type: 'native' })]])
  for (const { instrument_id: id, admin_id, amount, locked } of records) {
    const admin = admin_id ?? ''
    const isNative = isNativeInstrument(config, id, admin)
    if (isNative && amount === null) throw new Error('The gateway does not tell the balance')
    // Left out, a token that the party has would read 0.
    if (!isNative && !admin) throw new Error('The gateway tells a balance and not of what')
    const key = isNative ? '' : `${id} ${admin}`
    const sum = sums.get(key) ?? begin(toAsset(id, admin))
    const value = BigInt(amount ?? 0)
    sums.set(key, {
      ...sum,
      value: sum.value + value,
      locked: sum.locked + (locked ? value : 0n),
      isUntold: sum.isUntold || amount === null,
    })
  }
  return [...sums.values()]
}

export const toAsset = (id: string, admin: string): Asset => ({
  type: 'token',
  assetReference: id,
  assetOwner: admin,
})
