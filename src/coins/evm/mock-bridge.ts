import { subAccountById } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { InvalidAddress, NotEnoughBalance, RecipientRequired } from '#core/errors/coin-errors.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { Account } from '#core/model/account.ts'
import type { MockBridge } from '#core/model/coin-module-descriptor.ts'
import { isAddress } from './address.ts'
import { getEvmEstimationRecipient } from './transaction/estimation-recipient.ts'
import { applyFeeDataToTransaction, getEstimatedFees } from './transaction/transaction-fees.ts'
import { type EvmTransaction, TransactionType } from './transaction.ts'

const GWEI = 1_000_000_000
const PRICES: Record<string, number> = { slow: 20 * GWEI, medium: 30 * GWEI, fast: 50 * GWEI }
const USUAL_FEES = 1_000 * GWEI

const { accountBridge, currencyBridge } = createMockBridge({ family: 'evm', fee: USUAL_FEES })

export const evmMockBridge: MockBridge = {
  currencyBridge,
  accountBridge: {
    ...accountBridge,
    getEstimationRecipient: ({ currency }: Account) => getEvmEstimationRecipient(currency.id),

    createTransaction: (): EvmTransaction => ({
      family: 'evm',
      mode: 'send',
      amount: new BigNumber(10 * GWEI),
      nonce: 0,
      recipient: '',
      type: TransactionType.legacy,
      gasPrice: new BigNumber(10 * GWEI),
      gasLimit: new BigNumber(21_000),
      chainId: 2222,
      useAllAmount: false,
      subAccountId: null,
    }),

    async prepareTransaction(_account, transaction: EvmTransaction) {
      const { feesStrategy } = transaction
      if (feesStrategy === 'custom') return transaction
      const nextBaseFee = new BigNumber(PRICES[feesStrategy ?? 'medium'] ?? 0)
      const maxPriorityFeePerGas = nextBaseFee.div(2)
      const maxFeePerGas = nextBaseFee.plus(maxPriorityFeePerGas)
      const feeData = { gasPrice: null, maxFeePerGas, maxPriorityFeePerGas, nextBaseFee }
      const prepared = applyFeeDataToTransaction(transaction, feeData)
      return updateTransactionIfChanged(transaction, prepared)
    },

    async getTransactionStatus(account: Account, transaction: EvmTransaction) {
      const { subAccountId, useAllAmount, recipient } = transaction
      const subAccount = subAccountId ? subAccountById(account, subAccountId) : undefined
      const { balance } = subAccount ?? account
      const estimatedFees = getEstimatedFees(transaction)
      const ownFees = subAccount ? 0 : estimatedFees
      const amount = useAllAmount ? balance.minus(ownFees) : transaction.amount
      const totalSpent = useAllAmount ? balance : amount.plus(ownFees)
      const recipientError = findRecipientError(recipient, account.currency.name)
      return {
        errors: {
          ...(totalSpent.gt(balance) && { amount: new NotEnoughBalance() }),
          ...(recipientError && { recipient: recipientError }),
        },
        warnings: {},
        estimatedFees,
        amount,
        totalSpent,
      }
    },

    async estimateMaxSpendable({ account, parentAccount, transaction }) {
      if (parentAccount) return account.balance
      const fees = transaction ? getEstimatedFees(transaction as EvmTransaction) : USUAL_FEES
      return BigNumber.max(0, account.balance.minus(fees))
    },
  },
}

function findRecipientError(recipient: string, currencyName: string): Error | undefined {
  if (!recipient) return new RecipientRequired()

  return isAddress(recipient) ? undefined : new InvalidAddress(undefined, { currencyName })
}
