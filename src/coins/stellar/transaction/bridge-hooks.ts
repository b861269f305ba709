import { tokensByIssuer } from '#core/generic-bridge/token-hooks.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { BURN_ADDRESS } from '../config.ts'
import { StellarBurnAddressError } from '../errors.ts'

export const stellarBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send' }),
  modes: {},
  applyFees: (_transaction, { parameters }) => parameters ?? {},
  ...tokensByIssuer('stellar'),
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
