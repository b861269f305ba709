import { BigNumber } from '#core/amounts/big-number.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { readRecords } from '#core/network/read-records.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import { type PrivateRecord, sumRecords } from '../account.ts'
import {
  getTransaction,
  isAccepted,
  type TransactionDetails,
  type Transition,
} from '../node/ask-node.ts'
import type { OwnedRecord } from '../node/scanner.ts'
import { decryptArgument, decryptRecord } from '../node/sdk-service.ts'

export type PrivateHistory = {
  /** Those that were not known yet. */
  operations: Operation[]
  unspentRecords: PrivateRecord[]
}

type Question = {
  currencyId: string
  account: { id: string; freshAddress: string }
  viewKey: string
  records: OwnedRecord[]
  /** Hashes of the transactions that the account has already. */
  known: ReadonlySet<string>
  /** Read before, so that nobody has to do it again. */
  readRecords: PrivateRecord[]
  signal: AbortSignal
  /** From 0 to 1. */
  onProgress(share: number): void
}

/**
 * A transaction changes the balance by the records that it makes, less those that it spends. So the
 * history adds up to what is there, whatever was paid, joined or came back.
 */
export async function readPrivateHistory(question: Question): Promise<PrivateHistory> {
  const { currencyId, records, known, signal, onProgress } = question
  const read = createReader(question)
  const unspent = records.filter(({ spent }) => !spent)
  const hashes = [...new Set(records.map(({ transaction_id }) => transaction_id))]
  const news = hashes.filter(hash => !known.has(hash))
  let done = 0
  const withProgress = async <Result>(job: Promise<Result>): Promise<Result> => {
    const result = await job
    onProgress(++done / (unspent.length + news.length))
    return result
  }

  const unspentRecords = await mapWithConcurrencyLimit(2, unspent, record => {
    signal.throwIfAborted()
    return withProgress(read(record))
  })
  // One that is left out is news again at the next search.
  const readOne = async (hash: string) => {
    signal.throwIfAborted()
    const details = await getTransaction(currencyId, hash)
    return [await withProgress(toOperation(question, read, hash, details))]
  }
  const operations = await readRecords('aleo', news, readOne, 2)
  return { operations, unspentRecords }
}

type Reader = (record: OwnedRecord) => Promise<PrivateRecord>

function createReader({ currencyId, viewKey, readRecords }: Question): Reader {
  const found = new Map(readRecords.map(one => [one.record_ciphertext, Promise.resolve(one)]))
  const read: Reader = async ({ record_ciphertext, commitment, tag }) => {
    const { microcredits, decryptedData } = await decryptRecord(
      currencyId,
      record_ciphertext,
      viewKey,
    )
    return { record_ciphertext, commitment, tag, microcredits: String(microcredits), decryptedData }
  }
  return record => {
    const reading = found.get(record.record_ciphertext) ?? read(record)
    found.set(record.record_ciphertext, reading)
    return reading
  }
}

async function toOperation(
  question: Question,
  read: Reader,
  hash: string,
  details: TransactionDetails,
): Promise<Operation> {
  const { account, records } = question
  const { execution, fee: paidFee } = details
  const hasFailed = !isAccepted(details.status)
  const calls = hasFailed ? [] : (execution?.transitions ?? [])
  const sum = async (wanted: OwnedRecord[]) => sumRecords(await Promise.all(wanted.map(read)))
  const findSpent = (transitions: Transition[]) => {
    const tags = new Set(
      transitions.flatMap(({ inputs }) => inputs.flatMap(({ tag }) => tag ?? [])),
    )
    return records.filter(({ tag }) => tags.has(tag))
  }

  const made = records.filter(({ transaction_id }) => transaction_id === hash)
  const payingFee = paidFee ? findSpent([paidFee.transition]) : []
  const spent = [...findSpent(calls), ...payingFee]
  const change = (await sum(made)).minus(await sum(spent))
  const fee = new BigNumber(payingFee.length > 0 ? String(details.fee_value ?? 0) : 0)
  const type = getType(change, fee)
  const spending = calls.filter(call => findSpent([call]).length > 0)
  // Records may be joined before they are paid.
  const payment = spending.find(call => call.function !== 'join') ?? spending[0]
  const recipient = type === 'OUT' && payment ? await findRecipient(question, payment) : undefined
  const [record] = made
  const functionId = payment?.function ?? record?.function_name ?? ''

  return {
    id: encodeOperationId(account.id, hash, type),
    hash,
    type,
    accountId: account.id,
    value: change.abs(),
    fee,
    senders: [type === 'IN' ? (record?.sender ?? '') : account.freshAddress].filter(Boolean),
    recipients: [type === 'IN' ? account.freshAddress : (recipient ?? '')].filter(Boolean),
    blockHeight: details.block_height,
    blockHash: details.block_hash,
    date: new Date((record?.block_timestamp ?? 0) * 1000 + orderOfSides(type)),
    hasFailed,
    extra: { functionId, transactionType: 'private', isPrivate: true },
  }
}

function getType(change: BigNumber, fee: BigNumber): OperationType {
  if (change.isZero()) return 'NONE'
  if (change.gt(0)) return 'IN'
  return change.abs().eq(fee) ? 'FEES' : 'OUT'
}

/** Coins that change the side leave the one before they reach the other. In milliseconds. */
const orderOfSides = (type: OperationType): number => (type === 'IN' ? 1 : -1)

/** Its place is behind the record. */
const RECIPIENT = 1

async function findRecipient(
  { currencyId, viewKey }: Question,
  payment: Transition,
): Promise<string | undefined> {
  if (!payment.function.startsWith('transfer_private')) return undefined
  const { type, value } = payment.inputs[RECIPIENT] ?? {}
  return type === 'private'
    ? decryptArgument(currencyId, payment, RECIPIENT, viewKey)
    : (value ?? undefined)
}
