import { subAccountById } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { getUnspentRecords, listSpentRecords, type PrivateRecord } from '../account.ts'
import type { AleoTransaction } from '../transaction.ts'

/** Whose coins are sent: the account's own, or one of its tokens. */
export function findHolder(
  account: Account,
  { subAccountId }: Pick<AleoTransaction, 'subAccountId'>,
): AccountLike {
  const holder = subAccountId ? subAccountById(account, subAccountId) : account
  if (!holder) throw new Error(`aleo: token account is missing (${subAccountId})`)
  return holder
}

/** Largest first. */
export function listFreeRecords(holder: AccountLike, excluded: string[] = []): PrivateRecord[] {
  const reserved = new Set([...holder.pendingOperations.flatMap(listSpentRecords), ...excluded])
  return (getUnspentRecords(holder) ?? [])
    .filter(({ commitment, microcredits }) => microcredits !== '0' && !reserved.has(commitment))
    .sort((a, b) => new BigNumber(b.microcredits).comparedTo(a.microcredits) ?? 0)
}

export type ChosenRecords = { amount?: PrivateRecord | undefined; fee?: PrivateRecord | undefined }

const findSmallest = (records: PrivateRecord[], least: BigNumber) =>
  records.findLast(({ microcredits }) => least.lte(microcredits))

/**
 * A payment spends one record. Several need a program beside the chain's own, and nobody could tell what
 * that does with them. The fee is always paid with the account's own coins.
 */
export function chooseRecords(
  account: Account,
  transaction: Pick<
    AleoTransaction,
    'amount' | 'useAllAmount' | 'subAccountId' | 'excludedRecords'
  >,
  fee: BigNumber,
): ChosenRecords {
  const { amount, useAllAmount, excludedRecords } = transaction
  const records = listFreeRecords(findHolder(account, transaction), excludedRecords)
  const chosen = useAllAmount ? records[0] : findSmallest(records, amount)
  const others = listFreeRecords(account, excludedRecords).filter(record => record !== chosen)
  return { amount: chosen, fee: fee.isZero() ? undefined : findSmallest(others, fee) }
}
