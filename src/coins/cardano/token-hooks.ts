import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { getAssetIdOfToken, splitAssetId } from './tokens.ts'

type TokenHooks = Required<Pick<GenericBridgeHooks, 'getTokenFromAsset' | 'getAssetFromToken'>>

export const createCardanoTokenMapping = (currencyId: string): TokenHooks => ({
  async getTokenFromAsset({ assetReference }) {
    if (!assetReference) return undefined
    const { policyId, assetName } = splitAssetId(assetReference)
    const store = getCryptoAssetsStore()
    return store.findTokenByAddressInCurrency(policyId, currencyId, assetName || undefined)
  },
  getAssetFromToken: (token, owner) => ({
    type: token.tokenType,
    assetReference: getAssetIdOfToken(token),
    assetOwner: owner,
  }),
})
