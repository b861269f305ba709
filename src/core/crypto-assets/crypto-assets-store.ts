import type { TokenCurrency } from '#core/currencies/currency.ts'

export type CryptoAssetsStore = {
  findTokenById(id: string): Promise<TokenCurrency | undefined>
  findTokenByAddressInCurrency(
    address: string,
    currencyId: string,
    tokenIdentifier?: string,
  ): Promise<TokenCurrency | undefined>
  /** Changes whenever the service's list of this currency's tokens changes. */
  getTokensSyncHash(currencyId: string): Promise<string>
}

let installed: CryptoAssetsStore | undefined

export function setCryptoAssetsStore(store: CryptoAssetsStore): void {
  installed = store
}

export function getCryptoAssetsStore(): CryptoAssetsStore {
  if (!installed) {
    throw new Error(
      'Framework crypto assets store not initialized. Call setCryptoAssetsStore() at bootstrap.',
    )
  }
  return installed
}
