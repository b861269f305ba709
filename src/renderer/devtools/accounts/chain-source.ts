import type { AccountDataSource } from '#core/account-data/account-data-router.ts'
import { getLocalCoinApi } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Asset } from '#core/model/coin-api.ts'

export type AssetAmount = { assetId: string; amount: string }

/** In the order in which the tool offers them. */
export const dataKinds = ['balances', 'operations'] as const

const PAGE_SIZE = 20

/** The family's own nodes and indexers. Only accounts with a single address can be asked for. */
export const chainSource: AccountDataSource = {
  id: 'chain',
  supports: (kind, { type }) =>
    type === 'address' && dataKinds.some(supported => supported === kind),
  async read(kind, descriptor, { cursor }) {
    if (descriptor.type !== 'address') throw new Error('the account has many addresses')
    const { address, network } = descriptor
    const api = await getLocalCoinApi(network)
    const context = createCoinApiContext(network)
    if (kind === 'balances') {
      const balances = await api.getBalance(context, address)
      return {
        amounts: await Promise.all(balances.map(one => nameAmount(network, one.asset, one.value))),
      }
    }
    const page = await api.listOperations(context, address, {
      minHeight: 0,
      limit: PAGE_SIZE,
      order: 'desc',
      ...(cursor !== undefined && { cursor }),
    })
    return {
      amounts: await Promise.all(page.items.map(one => nameAmount(network, one.asset, one.value))),
      operations: page.items.map(({ type, tx }) => ({ type, hash: tx.hash, date: tx.date })),
      nextCursor: page.next,
    }
  },
}

async function nameAmount(network: string, asset: Asset, value: bigint): Promise<AssetAmount> {
  const { assetReference } = asset
  const token = assetReference
    ? await getCryptoAssetsStore().findTokenByAddressInCurrency(assetReference, network)
    : undefined
  const assetId = asset.type === 'native' ? network : (token?.id ?? assetReference ?? asset.type)
  return { assetId, amount: String(value) }
}
