import { getCurrencyConfiguration } from '#core/config/currency-config.ts'
import type { BitcoinAccount } from '../account.ts'
import type { BuildRequest } from '../build/built-transaction.ts'
import { RbfBuildError } from '../errors.ts'
import type { BitcoinCurrencyConfig } from '../node/currency-explorer.ts'
import type { BitcoinOperationExtra } from '../operation-extra.ts'
import type { BitcoinTransaction } from '../transaction.ts'

/** By which share the fee rate of a replacement is above the old one, unless configured. */
const DEFAULT_RBF_MIN_BUMP_RATIO = 0.1

const replaceableCurrencyIds = ['bitcoin', 'bitcoin_testnet', 'bitcoin_regtest']

/** Whether payments of the currency can be replaced while they wait. */
export function signalsReplacement(currencyId: string): boolean {
  return replaceableCurrencyIds.includes(currencyId)
}

export function getMinBumpRatio(currencyId: string): number {
  const { fees } = getCurrencyConfiguration<BitcoinCurrencyConfig>(currencyId)
  return fees?.rbfMinBumpRatio ?? DEFAULT_RBF_MIN_BUMP_RATIO
}

export function getReplacedTransaction(
  account: BitcoinAccount,
  { replaceTxId: id }: BitcoinTransaction,
): BuildRequest['replaced'] {
  if (!id) return undefined
  if (isSpentFrom(account, id))
    throw new RbfBuildError('Another pending transaction spends from it and would be lost')
  return { id, bumpRatio: getMinBumpRatio(account.currency.id) }
}

function isSpentFrom({ operations, pendingOperations }: BitcoinAccount, id: string): boolean {
  const waiting = [...pendingOperations, ...operations].filter(({ blockHeight }) => !blockHeight)
  return waiting.some(({ extra }) =>
    (extra as BitcoinOperationExtra | undefined)?.inputs?.some(key => key.startsWith(`${id}-`)),
  )
}
