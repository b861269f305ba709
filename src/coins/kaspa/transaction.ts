import { getAccountUnit, subAccountById } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import {
  formatTransactionStatus,
  fromTransactionCommonRaw,
  fromTransactionStatusRaw,
  toTransactionCommonRaw,
  toTransactionStatusRaw,
} from '#core/bridge-builders/transaction-record.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'
import type { TransactionModule } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon, TransactionCommonRaw } from '#core/model/transaction.ts'
import type { FeePreset } from './node/fee-rates.ts'

export type KaspaTransaction = TransactionCommon & {
  family: 'kaspa'
  /** Empty until the network was asked. */
  networkInfo: FeePreset[]
  feesStrategy: FeePreset['label'] | 'custom'
  /** Sompi for one gram of mass. */
  customFeeRate?: BigNumber | undefined
}

export type KaspaTransactionRaw = TransactionCommonRaw &
  Pick<KaspaTransaction, 'family' | 'feesStrategy'> & {
    networkInfo: (Omit<FeePreset, 'amount'> & { amount: string })[]
    customFeeRate?: string
  }

export const createTransaction = (): KaspaTransaction => ({
  family: 'kaspa',
  amount: new BigNumber(0),
  recipient: '',
  useAllAmount: false,
  networkInfo: [],
  feesStrategy: 'fast',
})

/** Nothing while the rate is not known. */
export function getFeeRate(transaction: Partial<KaspaTransaction>): BigNumber | undefined {
  const { feesStrategy, customFeeRate, networkInfo = [] } = transaction
  if (feesStrategy === 'custom') return customFeeRate
  return networkInfo.find(({ label }) => label === feesStrategy)?.amount
}

/** For estimates, before the user has settled the rate. */
export function getFeeRateOrLeast(transaction: Partial<KaspaTransaction>): BigNumber {
  const rate = getFeeRate(transaction)
  return rate?.gt(0) ? rate : new BigNumber(1)
}

export const kaspaTransactionModule: TransactionModule<KaspaTransaction, KaspaTransactionRaw> = {
  toTransactionRaw: transaction => ({
    ...toTransactionCommonRaw(transaction),
    family: transaction.family,
    networkInfo: transaction.networkInfo.map(preset => ({
      ...preset,
      amount: preset.amount.toFixed(),
    })),
    feesStrategy: transaction.feesStrategy,
    ...(transaction.customFeeRate && { customFeeRate: transaction.customFeeRate.toFixed() }),
  }),
  fromTransactionRaw: raw => ({
    ...fromTransactionCommonRaw(raw),
    family: raw.family,
    networkInfo: raw.networkInfo.map(preset => ({
      ...preset,
      amount: new BigNumber(preset.amount),
    })),
    feesStrategy: raw.feesStrategy,
    ...(raw.customFeeRate && { customFeeRate: new BigNumber(raw.customFeeRate) }),
  }),
  toTransactionStatusRaw,
  fromTransactionStatusRaw,
  formatTransaction,
  formatTransactionStatus,
}

/** A text for logs. */
function formatTransaction(transaction: KaspaTransaction, account: Account): string {
  const { amount, useAllAmount, subAccountId, recipient } = transaction
  const holder = (subAccountId && subAccountById(account, subAccountId)) || account
  const amountText = amount.isZero() ? '' : ` ${formatExactAmount(getAccountUnit(holder), amount)}`
  return `\n  ${useAllAmount ? 'MAX' : amountText}${recipient && `\nTO ${recipient}`}`
}
