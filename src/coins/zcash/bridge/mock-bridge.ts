import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { MockBridge } from '#core/model/coin-module-descriptor.ts'
import { isValidZcashAddress } from '../address/classify-address.ts'
import { createTransaction, updateTransaction } from '../model/transaction.ts'
import { estimateMaxSpendable, prepareTransaction } from './prepare-transaction.ts'
import { getTransactionStatus } from './transaction-status.ts'

const { accountBridge, currencyBridge } = createMockBridge({ family: 'zcash', fee: 10_000 })

/** Made-up accounts and signatures, but the family's own checks and fees. */
export const zcashMockBridge: MockBridge = {
  currencyBridge,
  accountBridge: {
    ...accountBridge,
    createTransaction,
    updateTransaction,
    prepareTransaction,
    getTransactionStatus,
    estimateMaxSpendable,
    validateAddress: async address => isValidZcashAddress(address),
  },
}
