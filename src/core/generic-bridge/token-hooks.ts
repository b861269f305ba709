import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'

type TokenHooks = Required<Pick<GenericBridgeHooks, 'getTokenFromAsset' | 'getAssetFromToken'>>

/** For chains that know a token by its address alone. */
export const tokensByAddress = (currencyId: string): TokenHooks => ({
  getTokenFromAsset: async ({ assetReference }) =>
    assetReference
      ? getCryptoAssetsStore().findTokenByAddressInCurrency(assetReference, currencyId)
      : undefined,
  getAssetFromToken: ({ tokenType, contractAddress }) => ({
    type: tokenType,
    assetReference: contractAddress,
  }),
})

/** For chains on which an address issues many tokens, each with a name of its own. */
export const tokensByIssuer = (currencyId: string): TokenHooks => ({
  getTokenFromAsset: async ({ assetReference, assetOwner }) =>
    assetReference && assetOwner
      ? getCryptoAssetsStore().findTokenByAddressInCurrency(assetOwner, currencyId, assetReference)
      : undefined,
  getAssetFromToken: ({ tokenType, tokenIdentifier, contractAddress }) =>
    tokenIdentifier
      ? { type: tokenType, assetReference: tokenIdentifier, assetOwner: contractAddress }
      : undefined,
})
