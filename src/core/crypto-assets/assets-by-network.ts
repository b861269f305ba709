import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import {
  type CryptoCurrency,
  type CryptoOrTokenCurrency,
  isTokenCurrency,
} from '#core/currencies/currency.ts'
import { log } from '#core/log/log.ts'
import { getCryptoAssetsStore } from './crypto-assets-store.ts'

export type NetworkAssets = { parentCurrency: CryptoCurrency; assets: CryptoOrTokenCurrency[] }

/** Groups coins and tokens under their chains, both in the order in which they come first. */
export async function groupAssetsByParentCurrency(
  ids: readonly string[],
): Promise<NetworkAssets[]> {
  const groups = new Map<string, NetworkAssets>()
  for (const asset of await Promise.all(ids.map(findAsset))) {
    const parentCurrency = asset && findParent(asset)
    if (!parentCurrency) continue
    const group = groups.get(parentCurrency.id) ?? { parentCurrency, assets: [] }
    group.assets.push(asset)
    groups.set(parentCurrency.id, group)
  }
  return [...groups.values()]
}

/** A coin or token; nothing when no source knows it. */
export async function findAsset(id: string): Promise<CryptoOrTokenCurrency | undefined> {
  const currency = findCryptoCurrencyById(id)
  if (currency) return currency
  try {
    return await getCryptoAssetsStore().findTokenById(id)
  } catch (error) {
    log('crypto-assets', `token ${id} could not be looked up`, error)
    return undefined
  }
}

function findParent(asset: CryptoOrTokenCurrency): CryptoCurrency | undefined {
  return isTokenCurrency(asset) ? findCryptoCurrencyById(asset.parentCurrencyId) : asset
}
