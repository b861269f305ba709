import { getMainAccount } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import { NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { toBigInt } from '#core/generic-bridge/integer-amounts.ts'
import { buildIntentStatus, findRecipientError } from '#core/generic-bridge/intent-status.ts'
import type { Account } from '#core/model/account.ts'
import type { MockBridge } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import {
  isInvalidRecipient,
  mockBroadcast,
  mockReceive,
  mockScanAccounts,
  mockSignOperation,
  mockSignRawOperation,
  mockSync,
  mockValidateAddress,
} from './mock-bridge.ts'

type MockTransaction = TransactionCommon & { fees?: BigNumber | null }

export type MockSpending = {
  account: Account
  recipient: string
  amount: BigNumber
  /** With the fee. */
  totalSpent: BigNumber
}

type FamilyMock = {
  family: string
  /** In the smallest unit. */
  fee: number
  /** Why the account cannot spend that much. */
  findBalanceError?(spending: MockSpending): Error | undefined
}

/** The `loadMockBridge` of a family whose transactions move one coin for a fixed fee. */
export function createMockBridge({
  family,
  fee,
  findBalanceError = findMissingBalance,
}: FamilyMock): MockBridge {
  const getFee = (transaction?: Partial<MockTransaction> | null) =>
    transaction?.fees ?? new BigNumber(fee)
  return {
    currencyBridge: { scanAccounts: mockScanAccounts },
    accountBridge: {
      sync: mockSync,
      receive: mockReceive,
      signOperation: mockSignOperation,
      signRawOperation: mockSignRawOperation,
      broadcast: mockBroadcast,
      nameSent: mockBroadcast,
      findSent: async () => undefined,
      getLatestBlockTime: async () => Date.now(),
      validateAddress: mockValidateAddress,

      createTransaction: (): MockTransaction => ({
        family,
        amount: new BigNumber(0),
        recipient: '',
        useAllAmount: false,
        fees: new BigNumber(fee),
      }),
      updateTransaction: updateTransactionIfChanged,
      prepareTransaction: async (_account, transaction) => transaction,
      estimateMaxSpendable: async ({ account, parentAccount, transaction }) =>
        BigNumber.max(0, getMainAccount(account, parentAccount).balance.minus(getFee(transaction))),

      async getTransactionStatus(account: Account, transaction: MockTransaction) {
        const { currency, balance, freshAddress: sender } = account
        const { recipient, useAllAmount } = transaction
        const estimatedFees = getFee(transaction)
        const amount = useAllAmount ? balance.minus(estimatedFees) : transaction.amount
        const totalSpent = amount.plus(estimatedFees)
        const asset = { type: 'native', name: currency.name }
        const intent = { sender, recipient, amount: toBigInt(amount), asset }
        const { errors, warnings } = buildIntentStatus(intent, toBigInt(estimatedFees), {
          amount: findBalanceError({ account, recipient, amount, totalSpent }),
          recipient: findRecipientError(intent, !isInvalidRecipient(recipient)),
        })
        return { errors, warnings, estimatedFees, amount, totalSpent }
      },
    },
  }
}

function findMissingBalance({ account, totalSpent }: MockSpending): Error | undefined {
  return totalSpent.gt(account.balance) ? new NotEnoughBalance() : undefined
}
