import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import { getAleoResources, listSpentRecords, type PrivateRecord } from '../account.ts'
import type { AleoTransaction } from '../transaction.ts'

/** Largest first. */
export function listFreeRecords(account: Account): PrivateRecord[] {
  const reserved = new Set(account.pendingOperations.flatMap(listSpentRecords))
  return (getAleoResources(account)?.unspentPrivateRecords ?? [])
    .filter(({ commitment, microcredits }) => microcredits !== '0' && !reserved.has(commitment))
    .sort((a, b) => new BigNumber(b.microcredits).comparedTo(a.microcredits) ?? 0)
}

export type ChosenRecords = { amount?: PrivateRecord | undefined; fee?: PrivateRecord | undefined }

/**
 * A payment spends one record. Several need a program beside the chain's own, and nobody could tell what
 * that does with them.
 */
export function chooseRecords(
  account: Account,
  { amount, useAllAmount }: Pick<AleoTransaction, 'amount' | 'useAllAmount'>,
  fee: BigNumber,
): ChosenRecords {
  const records = listFreeRecords(account)
  const findSmallest = (least: BigNumber, other?: PrivateRecord) =>
    records.findLast(record => record !== other && least.lte(record.microcredits))
  const chosen = useAllAmount ? records[0] : findSmallest(amount)
  return { amount: chosen, fee: fee.isZero() ? undefined : findSmallest(fee, chosen) }
}
