import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { readAlgorandResources } from '../account.ts'
import { getAsaIdFromTokenId, getTokenIdFromAsaId, toAsset } from '../assets.ts'

export const algorandBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send' }),
  modes: { optIn: ['OPT_IN', 'none'] },
  getTokenFromAsset: async ({ assetReference }) =>
    assetReference
      ? getCryptoAssetsStore().findTokenById(getTokenIdFromAsaId(assetReference))
      : undefined,
  getAssetFromToken({ id }) {
    const assetId = getAsaIdFromTokenId(id)
    return assetId ? toAsset(assetId) : undefined
  },
  buildAccountShape: (_account, info) =>
    ({ algorandResources: readAlgorandResources(info) }) as Partial<Account>,
  describeOptimisticOperation: (mode, _account, { assetReference }) =>
    mode === 'optIn' && assetReference ? { extra: { assetId: assetReference } } : undefined,
}
