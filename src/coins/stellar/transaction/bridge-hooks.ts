import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { BURN_ADDRESS } from '../config.ts'
import { StellarBurnAddressError } from '../errors.ts'

export const stellarBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send' }),
  modes: {},
  applyFees: (_transaction, { parameters }) => parameters ?? {},
  getTokenFromAsset: async ({ assetReference, assetOwner }) =>
    assetReference && assetOwner
      ? getCryptoAssetsStore().findTokenByAddressInCurrency(assetOwner, 'stellar', assetReference)
      : undefined,
  getAssetFromToken: ({ tokenType, tokenIdentifier, contractAddress }) =>
    tokenIdentifier
      ? { type: tokenType, assetReference: tokenIdentifier, assetOwner: contractAddress }
      : undefined,
  describeOptimisticOperation: (mode, _account, { assetReference }) =>
    mode === 'changeTrust' && assetReference ? { extra: { assetCode: assetReference } } : undefined,
  getChainSpecificRules: () => ({
    getAccountShape(address) {
      if (address === BURN_ADDRESS) throw new StellarBurnAddressError()
    },
    // The ledger takes an account's transactions one after the other.
    getTransactionStatus: { throwIfPendingOperation: true },
  }),
}
