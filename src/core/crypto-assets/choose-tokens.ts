import type { Asset } from '#core/model/coin-api.ts'
import { getCryptoAssetsStore } from './crypto-assets-store.ts'

export type ChooseToken = (contract: string) => Promise<boolean>

/**
 * For families that ask for each token by itself. Anybody can send worthless ones: those count that the account
 * has had, and those on the list. While it gives no answer, all do, and the sync knows that some have no name.
 */
export function chooseTokens(currencyId: string, known: readonly Asset[] = []): ChooseToken {
  const own = new Set(known.map(({ assetReference = '' }) => assetReference.toLowerCase()))
  return async contract => {
    if (own.has(contract.toLowerCase())) return true
    try {
      return !!(await getCryptoAssetsStore().findTokenByAddressInCurrency(contract, currencyId))
    } catch {
      return true
    }
  }
}
