import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { describeToken } from './token-on-device.ts'

export const multiversxBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send' }),
  modes: {
    unDelegate: ['UNDELEGATE', 'kept'],
    claimRewards: ['REWARD', 'none'],
    reDelegateRewards: ['REWARD', 'none'],
  },
  feeAmounts: ['gasLimit', 'gasPrice'],
  describeOptimisticOperation: (mode, _account, { amount }) =>
    mode === 'delegate' || mode === 'unDelegate'
      ? { extra: { stakedAmount: amount.toFixed() } }
      : undefined,

  getTokenFromAsset: async ({ assetReference, assetOwner }) =>
    assetReference && assetOwner
      ? getCryptoAssetsStore().findTokenByAddressInCurrency(
          assetOwner,
          'multiversx',
          assetReference,
        )
      : undefined,
  getAssetFromToken: ({ tokenType, tokenIdentifier, contractAddress }) =>
    tokenIdentifier
      ? { type: tokenType, assetReference: tokenIdentifier, assetOwner: contractAddress }
      : undefined,
  getDeviceSignOptions: (transaction, account) => ({ token: describeToken(transaction, account) }),

  stakingSupported: true,
}
