import { dequal } from 'dequal'
import { BigNumber } from '#core/amounts/big-number.ts'
import { toError } from '#core/errors/typed-error.ts'
import type {
  TransactionCommon,
  TransactionCommonRaw,
  TransactionStatus,
  TransactionStatusRaw,
} from '#core/model/transaction.ts'

/** The usual `updateTransaction`: screens take a new object for a new transaction. */
export function updateTransactionIfChanged<T extends object>(transaction: T, patch: Partial<T>): T {
  const patched = { ...transaction, ...patch }
  return dequal(patched, transaction) ? transaction : patched
}

const optionalFields = [
  'useAllAmount',
  'subAccountId',
  'recipientDomain',
  'memo',
  'memoType',
  'memoValue',
] as const

/** The family adds `family` and its own fields. */
export function toTransactionCommonRaw(
  transaction: Omit<TransactionCommon, 'family'>,
): Omit<TransactionCommonRaw, 'family'> {
  const { amount, recipient } = transaction
  return { amount: amount.toFixed(), recipient, ...pickPresent(transaction) }
}

export function fromTransactionCommonRaw(
  raw: Omit<TransactionCommonRaw, 'family'>,
): Omit<TransactionCommon, 'family'> {
  return { amount: new BigNumber(raw.amount), recipient: raw.recipient, ...pickPresent(raw) }
}

function pickPresent(fields: Partial<Record<(typeof optionalFields)[number], unknown>>) {
  return Object.fromEntries(
    optionalFields.filter(name => name in fields).map(name => [name, fields[name]]),
  )
}

export function toTransactionStatusRaw(status: TransactionStatus): TransactionStatusRaw {
  const { errors, warnings, estimatedFees, amount, totalSpent, ...rest } = status
  return {
    ...rest,
    errors: mapValues(errors, toErrorText),
    warnings: mapValues(warnings, toErrorText),
    estimatedFees: estimatedFees.toFixed(),
    amount: amount.toFixed(),
    totalSpent: totalSpent.toFixed(),
  }
}

export function fromTransactionStatusRaw(raw: TransactionStatusRaw): TransactionStatus {
  const { errors, warnings, estimatedFees, amount, totalSpent, ...rest } = raw
  return {
    ...rest,
    errors: mapValues(errors, fromErrorText),
    warnings: mapValues(warnings, fromErrorText),
    estimatedFees: new BigNumber(estimatedFees),
    amount: new BigNumber(amount),
    totalSpent: new BigNumber(totalSpent),
  }
}

/** Texts for logs, in the smallest unit. */
export function formatTransactionStatus(_transaction: unknown, status: TransactionStatus): string {
  const { errors, warnings, amount, estimatedFees, totalSpent } = status
  return [
    `\n  amount: ${amount.toFixed()}`,
    `\n  estimated fees: ${estimatedFees.toFixed()}`,
    `\n  total spent: ${totalSpent.toFixed()}`,
    ...formatErrors('errors', errors),
    ...formatErrors('warnings', warnings),
  ].join('')
}

function formatErrors(title: string, errors: Record<string, Error>): string[] {
  const lines = Object.entries(errors).map(([field, error]) => `\n    ${field}: ${error.name}`)
  return lines.length > 0 ? [`\n  ${title}:`, ...lines] : []
}

/** An error's own properties do not reach JSON by themselves when they are not enumerable. */
function toErrorText(error: Error): string {
  return JSON.stringify({ ...error, name: error.name, message: error.message })
}

function fromErrorText(text: string): Error {
  try {
    const { message, ...fields } = JSON.parse(text)
    return Object.assign(new Error(message), fields)
  } catch (cause) {
    return new Error('unknown reason', { cause: toError(cause) })
  }
}

function mapValues<In, Out>(record: Record<string, In>, convert: (value: In) => Out) {
  return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, convert(value)]))
}
