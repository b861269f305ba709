import { flattenAccounts, getFeesCurrency, subAccountById } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { findCoinModuleOf } from '#core/coin-modules/coin-module-registry.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import {
  countConfirmations,
  getSignedAmount,
  isFrame,
  isOperationConfirmed,
} from '#core/operations/operation-parts.ts'

export type OperationIds = {
  operationId: string
  accountId: string
  /** Of a token account. */
  parentId?: string | undefined
}

export type FoundOperation = { operation: Operation; account: AccountLike; mainAccount: Account }

export function findOperation(
  accounts: readonly Account[],
  { operationId, accountId }: OperationIds,
): FoundOperation | undefined {
  for (const mainAccount of accounts) {
    const account =
      mainAccount.id === accountId ? mainAccount : subAccountById(mainAccount, accountId)
    const operation = account && findInAccount(account, operationId)
    if (operation) return { operation, account, mainAccount }
  }
}

function findInAccount(account: AccountLike, operationId: string): Operation | undefined {
  const operations = [...account.pendingOperations, ...account.operations]
  const isWanted = ({ id }: Operation) => id === operationId
  // A payment may get another type, and so another id, when the chain confirms it.
  const isSameTransaction = ({ hash }: Operation) =>
    hash !== '' && operationId.startsWith(`${account.id}-${hash}-`)
  return (
    operations.find(isWanted) ??
    operations.flatMap(listParts).find(isWanted) ??
    operations.find(isSameTransaction)
  )
}

const listParts = ({ internalOperations = [], nftOperations = [] }: Operation) => [
  ...internalOperations,
  ...nftOperations,
]

export type OperationFacts = {
  status: 'confirmed' | 'waiting' | 'failed'
  confirmations: { count: number; required: number }
  /** What the user paid to the network. */
  fee?: { amount: BigNumber; currency: CryptoOrTokenCurrency } | undefined
  /** What arrives of a payment from which the fee was taken. */
  sent?: BigNumber | undefined
  /** What else the same transaction did in this account and its token accounts. */
  related: FoundOperation[]
  /** Such as staking: the coins that it was about are still there. */
  costsOnlyFee: boolean
}

export function describeOperation(
  { operation, account, mainAccount }: FoundOperation,
  required: number,
): OperationFacts {
  const { hasFailed, type, value } = operation
  const isConfirmed = isOperationConfirmed(operation, mainAccount, required)
  const fee = getPaidFee(operation, account, mainAccount)
  const includesFee =
    type === 'OUT' && account === mainAccount && fee?.currency === mainAccount.currency
  const sent = value.minus(operation.fee)
  return {
    status: hasFailed ? 'failed' : isConfirmed ? 'confirmed' : 'waiting',
    confirmations: { count: countConfirmations(operation, mainAccount), required },
    fee,
    sent: includesFee && !hasFailed && sent.isGreaterThan(0) ? sent : undefined,
    related: listRelated(operation, mainAccount),
    costsOnlyFee:
      type !== 'OUT' &&
      type !== 'FEES' &&
      fee !== undefined &&
      getSignedAmount(operation).negated().isEqualTo(fee.amount),
  }
}

/** Those who receive coins pay nothing, whatever the transaction took. */
export function getPaidFee(
  operation: Operation,
  account: AccountLike,
  mainAccount: Account,
): OperationFacts['fee'] {
  const isPaidByUser = getSignedAmount(operation).isNegative() && operation.fee.isGreaterThan(0)
  if (!isPaidByUser) return undefined
  const { findPaidFeesCurrency } = findCoinModuleOf(mainAccount.currency) ?? {}
  const currency = findPaidFeesCurrency
    ? findPaidFeesCurrency(operation, mainAccount)
    : getFeesCurrency(account)
  return currency && { amount: operation.fee, currency }
}

function listRelated(shown: Operation, mainAccount: Account): FoundOperation[] {
  if (!shown.hash) return []
  return flattenAccounts([mainAccount]).flatMap(account => {
    const ofTransaction = [...account.pendingOperations, ...account.operations].filter(
      ({ hash }) => hash === shown.hash,
    )
    const byId = new Map(
      ofTransaction
        .flatMap(operation => [operation, ...listParts(operation)])
        .filter(operation => operation.id !== shown.id && !isFrame(operation))
        .map(operation => [operation.id, operation]),
    )
    return [...byId.values()].map(operation => ({ operation, account, mainAccount }))
  })
}
