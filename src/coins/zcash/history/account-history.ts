import { listOperations } from '#coins/bitcoin/engine/account-operations.ts'
import { filterOperations } from '#coins/bitcoin/engine/filter-operations.ts'
import { isAccountEmpty } from '#core/accounts/account-state.ts'
import { recomputeBalanceHistoryCaches } from '#core/accounts/balance-history-cache.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { findCreationDate } from '#core/bridge-builders/account-shape.ts'
import { dropSettledOperations } from '#core/bridge-builders/settled-operations.ts'
import type { Operation } from '#core/model/operation.ts'
import { replaceOperations } from '#core/operations/merge-operations.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import { getTransparentBalance, type ZcashAccount } from '../account.ts'
import { expireReservations } from '../fees/reservations.ts'
import { getShieldedBalance } from '../private-info.ts'
import { mergeShieldedAndTransparentOperations } from './merge-histories.ts'
import { listPrivateOperations, type ZcashOperationExtra } from './private-operations.ts'
import { findTransactionDetails } from './transaction-details.ts'

/**
 * The account with the balance and the history of both its sides. Both are worked out from what it
 * keeps, so it does not matter which side was read last, nor what a sync of the other one saw.
 */
export function withBothSides(account: ZcashAccount, pending: Operation[]): ZcashAccount {
  const { operations: known, privateInfo } = account
  const merged = mergeShieldedAndTransparentOperations(
    listTransparentOperations(account),
    listPrivateOperations(account),
  )
  const operations = replaceOperations(known, keepSentDetails(merged, [...known, ...pending]))
  const both: ZcashAccount = {
    ...account,
    operations,
    operationsCount: operations.length,
    creationDate: findCreationDate({ ...account, operationsCount: known.length }, operations),
    balance: getTransparentBalance(account).plus(getShieldedBalance(privateInfo)),
  }
  both.spendableBalance = both.balance
  both.used = account.used || !isAccountEmpty(both)
  both.pendingOperations = listPendingOperations(both, pending)
  both.balanceHistoryCache = recomputeBalanceHistoryCaches(both)
  expireReservations(account.id, new Set(operations.map(({ hash }) => hash)))
  return both
}

/**
 * An explorer may see a private payment before the scan does. It stays pending until the scan has passed
 * its block. Until then, the balance holds both the notes that it spends and the coins that it brings.
 */
function listPendingOperations(account: ZcashAccount, pending: Operation[]): Operation[] {
  const scannedHeight = account.privateInfo?.lastProcessedBlock ?? 0
  const isScanned = ({ blockHeight }: Operation) => (blockHeight ?? Infinity) <= scannedHeight
  const scanned = { ...account, operations: account.operations.filter(isScanned) }
  const kept = pending.filter(operation => {
    const { zcashPrivate }: ZcashOperationExtra = operation.extra ?? {}
    // Its name is still one of ours: `findSent` learns the network's from the history.
    if (zcashPrivate && operation.sending) return true
    return dropSettledOperations([operation], zcashPrivate ? scanned : account).length > 0
  })
  return kept.length === pending.length ? pending : kept
}

function listTransparentOperations(account: ZcashAccount): Operation[] {
  const engine = account.bitcoinResources?.walletAccount?.xpub
  if (!engine) return []
  return filterOperations(listOperations(engine, account.id)).map(operation =>
    correctFee(operation, engine.xpub),
  )
}

/** To the explorer, what went to private addresses is a fee. */
function correctFee(operation: Operation, accountKey: string): Operation {
  const details = findTransactionDetails(operation.hash, accountKey)
  const fee = new BigNumber(details?.fee ?? Number.NaN)
  if (!details || !fee.isFinite() || operation.type === 'IN') return operation
  const payees = details.payees.map(({ address }) => address)
  const recipients = [...new Set([...payees, ...operation.recipients])]
  return withFee({ ...operation, recipients }, fee)
}

/** What leaves the account beyond its fee is a payment. */
function withFee(operation: Operation, fee: BigNumber): Operation {
  if (operation.type !== 'FEES' || operation.value.lte(fee)) return { ...operation, fee }
  const id = encodeOperationId(operation.accountId, operation.hash, 'OUT')
  return { ...operation, id, type: 'OUT', fee }
}

/** Only this wallet knows to whom it sent money privately, and with which words. */
function keepSentDetails(operations: Operation[], sent: Operation[]): Operation[] {
  const byHash = new Map(sent.map(operation => [operation.hash, operation]))
  return operations.map(operation => {
    const known = byHash.get(operation.hash)
    if (!known || operation.type.endsWith('IN') || known.type.endsWith('IN')) return operation
    const { memo, zcashPrivate } = known.extra ?? {}
    return {
      ...(known.type === 'OUT' ? withFee(operation, known.fee) : operation),
      recipients: known.recipients.length > 0 ? known.recipients : operation.recipients,
      extra: { ...(memo && { memo }), ...(zcashPrivate && { zcashPrivate }), ...operation.extra },
    }
  })
}
