import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { padTypeTagAddresses, shortenTypeTagAddresses } from '../node/type-tags.ts'
import type { SuiTransaction } from '../transaction.ts'

/** In what Sui differs from the others on the generic bridge. */
export const createSuiBridgeHooks = (currency: CryptoCurrency): GenericBridgeHooks => ({
  buildIntentData: ({ stakedSuiId }: SuiTransaction) =>
    stakedSuiId ? { type: 'stakedSui', id: stakedSuiId } : undefined,

  feeAmounts: ['gasBudget'],

  getTokenFromAsset: async ({ assetReference }) => {
    if (!assetReference) return undefined
    const store = getCryptoAssetsStore()
    return store.findTokenByAddressInCurrency(padTypeTagAddresses(assetReference), currency.id)
  },
  getAssetFromToken: ({ contractAddress }) => ({
    type: 'token',
    assetReference: shortenTypeTagAddresses(contractAddress),
  }),

  stakingSupported: true,
  describeOptimisticOperation(mode, { stakingResources }, transaction) {
    const { recipient, amount, fees } = transaction
    if (mode === 'delegate') {
      return { extra: { validatorAddress: recipient, stakedAmount: amount.toFixed() } }
    }
    if (mode !== 'undelegate') return undefined
    const { stakedSuiId } = transaction as SuiTransaction
    const stake = stakingResources?.delegations.find(one => one.positionId === stakedSuiId)
    const { validatorAddress } = stake ?? {}
    return {
      // What comes back counts once the chain has it.
      value: fees ?? new BigNumber(0),
      ...(validatorAddress && { extra: { validatorAddress, stakedAmount: amount.toFixed() } }),
    }
  },
})
