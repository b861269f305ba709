import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { readAlgorandResources } from '../account.ts'
import { getAsaIdFromTokenId, getTokenIdFromAsaId, toAsset } from '../assets.ts'
import { BASE_RESERVE } from '../config.ts'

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
  describeOptimisticOperation: (mode, _account, { assetReference, fees }) =>
    mode === 'optIn' && assetReference
      ? {
          // Until the chain tells what the asset binds, none of it can be spent.
          value: new BigNumber(String(BASE_RESERVE)).plus(fees ?? 0),
          extra: { assetId: assetReference },
        }
      : undefined,
}
