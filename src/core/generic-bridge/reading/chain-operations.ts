import { BigNumber } from '#core/amounts/big-number.ts'
import { groupBy } from '#core/collections/group-by.ts'
import type { ChainOperation } from '#core/model/coin-api.ts'
import { OPERATION_TYPES, type Operation, type OperationType } from '#core/model/operation.ts'
import { leaveOut } from '#core/network/read-records.ts'
import { encodeOperationId, encodeSubOperationId } from '#core/operations/operation-id.ts'
import { holdsFee } from '#core/operations/operation-parts.ts'

export type OperationOwner = { id: string; freshAddress: string }

const operationTypes = new Set<string>(OPERATION_TYPES)

function isOperationType(type: string): type is OperationType {
  return operationTypes.has(type)
}

const feelessTypes = new Set<OperationType>(['IN', 'REWARD', 'REWARD_PAYOUT', 'NONE'])

export function bearsFee({ type }: Pick<Operation, 'type'>): boolean {
  return !feelessTypes.has(type)
}

const ZERO = new BigNumber(0)

/**
 * What the chain lists for an address, as operations of the account. Movements of tokens and those
 * that contracts made stand among the others: `extra` tells them apart.
 */
export function toOperations(
  items: ChainOperation[],
  owner: OperationOwner,
  /** As `readRecords` takes it. */
  source = 'history',
): Operation[] {
  const transactions = groupBy(items.filter(isShown), ({ tx }) => tx.hash)
  return [...transactions.values()].flatMap(transaction => {
    try {
      return toTransaction(transaction, owner).map(checkOperation)
    } catch (error) {
      // Whole: a single part of it would tell another amount.
      leaveOut(source, `${transaction[0]?.tx.hash}`, error)
      return []
    }
  })
}

/** Services write anything, and an account could not be stored with it. */
function checkOperation(operation: Operation): Operation {
  const { date, value, fee, blockHeight } = operation
  if ([date, value, fee, blockHeight].some(part => Number.isNaN(Number(part))))
    throw new Error('Its date, its height or an amount is no number')
  return operation
}

function isShown({ type, tx, details }: ChainOperation): boolean {
  const shownType = details?.talisoOpType ?? type
  if (shownType === 'NFT_IN' || shownType === 'NFT_OUT') return false
  return !(tx.failed && shownType === 'IN')
}

/** One transaction pays its fee once, however much it moves. */
function toTransaction(items: ChainOperation[], owner: OperationOwner): Operation[] {
  const counts = new Map<string, number>()
  let isFeeCounted = false
  // An entry for nothing but the fee comes last: another one may carry the fee already.
  const ordered = items.toSorted((a, b) => Number(isFeeEntry(a)) - Number(isFeeEntry(b)))

  return ordered.flatMap(item => {
    if (isFeeEntry(item) && isFeeCounted) return []
    const operation = toOperation(item, owner, isFeeCounted)
    const { type, hash } = operation
    const kind = kindOf(item)
    if (kind === 'coin') isFeeCounted ||= bearsFee(operation)

    const index = counts.get(`${kind} ${type}`) ?? 0
    counts.set(`${kind} ${type}`, index + 1)
    const id =
      kind === 'internal' || index > 0
        ? encodeSubOperationId(owner.id, hash, type, index)
        : encodeOperationId(owner.id, hash, type)
    return [{ ...operation, id }]
  })
}

function isFeeEntry({ type, value, asset }: ChainOperation): boolean {
  return type === 'FEES' && value === 0n && asset.type === 'native'
}

function kindOf({ asset, details }: ChainOperation): 'coin' | 'token' | 'internal' {
  if (asset.type !== 'native') return 'token'
  return details?.internal ? 'internal' : 'coin'
}

function toOperation(item: ChainOperation, owner: OperationOwner, isFeeCounted: boolean) {
  const { tx, asset, details = {} } = item
  const kind = kindOf(item)
  const fee =
    isFeeCounted || kind === 'internal' || !isFeeShown(item, owner)
      ? ZERO
      : new BigNumber(tx.fees.toString())
  // What another asset has paid stands in that one's history.
  const coinFee = details.feeCurrencyAddress ? ZERO : fee
  const value = amountOf(item, coinFee)
  const { sequence, ...extra } = details
  const operation: Omit<Operation, 'id'> = {
    accountId: owner.id,
    hash: tx.hash,
    type: kind === 'coin' && item.type === 'OUT' && value.eq(coinFee) ? 'FEES' : typeOf(item),
    value,
    fee,
    senders: (kind === 'token' && details.assetSenders) || item.senders,
    recipients: (kind === 'token' && details.assetRecipients) || item.recipients,
    blockHeight: tx.block.height,
    blockHash: tx.block.hash || null,
    date: tx.date,
    hasFailed: tx.failed,
    extra: withBigNumbers({
      ...extra,
      ...(asset.assetReference && { assetReference: asset.assetReference }),
      ...(asset.assetOwner && { assetOwner: asset.assetOwner }),
      ...(tx.feesPayer && { feePayer: tx.feesPayer }),
    }),
  }
  if (sequence !== undefined) {
    operation.transactionSequenceNumber = new BigNumber(sequence.toString())
  }
  return operation
}

function typeOf(item: ChainOperation): OperationType {
  const type = (kindOf(item) === 'token' && item.details?.talisoOpType) || item.type
  return isOperationType(type) ? type : 'CONTRACT_CALL'
}

/** A failed transaction costs its fee and moves nothing. */
function amountOf(item: ChainOperation, fee: BigNumber): BigNumber {
  const { value, tx, details } = item
  if (kindOf(item) !== 'coin') {
    return tx.failed ? ZERO : new BigNumber((details?.assetAmount ?? value).toString())
  }
  if (tx.failed) return fee
  const moved = new BigNumber(value.toString())
  return holdsFee(typeOf(item)) ? moved.plus(fee) : moved
}

/** Whether the account paid the fee; what a received coin cost its sender is shown as well. */
function isFeeShown(item: ChainOperation, { freshAddress }: OperationOwner): boolean {
  const { tx, senders, details } = item
  const isOwn = (address: string) => address.toLowerCase() === freshAddress.toLowerCase()
  if (kindOf(item) === 'coin') {
    return feelessTypes.has(typeOf(item)) || !tx.feesPayer || isOwn(tx.feesPayer)
  }
  return tx.feesPayer ? isOwn(tx.feesPayer) : (details?.parentSenders ?? senders).some(isOwn)
}

function withBigNumbers(value: unknown): unknown {
  if (typeof value === 'bigint') return new BigNumber(value.toString())
  if (Array.isArray(value)) return value.map(withBigNumbers)
  if (!isPlainObject(value)) return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, withBigNumbers(part)]))
}

function isPlainObject(value: unknown): value is object {
  return (
    typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype
  )
}
