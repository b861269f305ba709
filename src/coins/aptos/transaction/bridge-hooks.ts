import { throwError } from 'rxjs'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { toBigInt } from '#core/generic-bridge/integer-amounts.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { toResources } from '../account.ts'
import type { FeeParameters } from '../gas.ts'
import type { Position } from '../staking/positions.ts'
import type { AptosTransaction } from '../transaction.ts'
import { TIME_TO_SIGN } from './craft-transaction.ts'

/** In what Aptos differs from the others on the generic bridge. */
export const aptosBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send' }),
  computeIntentType: ({ mode = 'send' }) => mode,
  modesDoneOnce: ['restake'],

  feesOf({ fees, options, errors }: AptosTransaction) {
    return fees ? { value: toBigInt(fees), parameters: { options, errors } } : undefined
  },
  applyFees(_transaction, { parameters = {} }): Partial<AptosTransaction> {
    const { options, errors, isUnknown } = parameters as FeeParameters
    return { options, errors, ...(isUnknown && { fees: null }) } as Partial<AptosTransaction>
  },
  describeOptimisticOperation(mode, _account, { fees, amount }) {
    if (mode === 'send') return undefined
    const extra = amount.gt(0) ? { stakedAmount: amount.toFixed() } : {}
    return { extra, ...(mode === 'restake' && fees && { type: 'STAKE', value: fees }) }
  },

  // Both networks have the same list of tokens.
  getTokenFromAsset: async ({ assetReference }) =>
    assetReference
      ? getCryptoAssetsStore().findTokenByAddressInCurrency(assetReference.toLowerCase(), 'aptos')
      : undefined,
  getAssetFromToken: ({ tokenType, contractAddress }) => ({
    type: tokenType,
    assetReference: contractAddress,
  }),

  signatureLifetime: TIME_TO_SIGN * 1000,
  accountIdFromPublicKey: true,
  partitionsNativeBalance: true,
  buildAccountShape: (_account, { positions }) =>
    ({ aptosResources: toResources(positions as Position[]) }) as Partial<Account>,

  signRawOperation: () => throwError(() => new Error('signRawOperation is not supported')),
}
