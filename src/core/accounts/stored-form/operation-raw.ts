import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { Operation, OperationRaw } from '#core/model/operation.ts'

type ExtraHooks = Pick<AccountRawHooks, 'fromOperationExtraRaw' | 'toOperationExtraRaw'>

export function fromOperationRaw(raw: OperationRaw, hooks: ExtraHooks): Operation {
  const operation = {
    ...raw,
    date: new Date(raw.date),
    value: new BigNumber(raw.value),
    fee: new BigNumber(raw.fee),
    extra: hooks.fromOperationExtraRaw?.(raw.extra) ?? raw.extra ?? {},
  } as Operation
  const { transactionSequenceNumber, internalOperations, nftOperations } = raw
  if (transactionSequenceNumber !== undefined) {
    operation.transactionSequenceNumber = new BigNumber(transactionSequenceNumber)
  }
  if (internalOperations) {
    operation.internalOperations = internalOperations.map(inner => fromOperationRaw(inner, hooks))
  }
  if (nftOperations) {
    operation.nftOperations = nftOperations.map(inner => fromOperationRaw(inner, hooks))
  }
  return operation
}

export function toOperationRaw(operation: Operation, hooks: ExtraHooks): OperationRaw {
  const {
    subOperations: _,
    internalOperations,
    nftOperations,
    transactionSequenceNumber,
    ...fields
  } = operation
  const raw: OperationRaw = {
    ...fields,
    date: operation.date.toISOString(),
    value: operation.value.toFixed(),
    fee: operation.fee.toFixed(),
    extra: hooks.toOperationExtraRaw?.(operation.extra) ?? operation.extra,
  }
  if (transactionSequenceNumber) raw.transactionSequenceNumber = transactionSequenceNumber.toFixed()
  if (internalOperations) {
    raw.internalOperations = internalOperations.map(inner => toOperationRaw(inner, hooks))
  }
  if (nftOperations?.length) {
    raw.nftOperations = nftOperations.map(inner => toOperationRaw(inner, hooks))
  }
  return raw
}
