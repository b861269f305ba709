import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { findAccount } from '../node/ask-indexer.ts'
import { tezosTokenHooks } from '../tokens.ts'

export const tezosBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send' }),
  // Who delegates keeps all coins in the account.
  modes: { delegate: ['DELEGATE', 'none'], undelegate: ['UNDELEGATE', 'none'] },
  feeAmounts: ['gasLimit', 'storageLimit'],
  ...tezosTokenHooks,
  syncVersion: '1',
  usesStakingPositions: true,
  getDeviceSignOptions: (_transaction, { derivationMode }) => ({ derivationMode }),
  async getAccountReadiness({ id }, address) {
    const account = await findAccount(createCoinApiContext(id), address)
    return account?.revealed ? { ready: true } : { ready: false, reason: 'unrevealed' }
  },
  // A node takes the operations of an account one after the other.
  getChainSpecificRules: () => ({ getTransactionStatus: { throwIfPendingOperation: true } }),
}
