import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { MockBridge } from '#core/model/coin-module-descriptor.ts'
import { isValidZcashAddress } from './address/classify-address.ts'
import { estimateMaxSpendable, prepareTransaction } from './bridge/prepare-transaction.ts'
import { getTransactionStatus } from './bridge/transaction-status.ts'
import { createTransaction, updateTransaction } from './transaction.ts'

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
