import { subAccountById } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { getUnspentRecords, listSpentRecords, type PrivateRecord, sumRecords } from '../account.ts'
import { picksAleoRecords } from '../config.ts'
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

/** Each takes calls of its own, and the chain allows only so many of them in one transaction. */
const MOST_RECORDS = { coins: 14, token: 13 }

/** How many records one payment can spend. Where the user picks them, it is a single one. */
export function getMostRecords(
  { currency }: Account,
  { subAccountId }: Pick<AleoTransaction, 'subAccountId'>,
): number {
  if (picksAleoRecords(currency.id)) return 1
  return subAccountId ? MOST_RECORDS.token : MOST_RECORDS.coins
}

export type ChosenRecords = {
  /** None when no payment can bring the amount together. */
  amount: PrivateRecord[]
  fee?: PrivateRecord | undefined
}

const findSmallest = (records: PrivateRecord[], least: BigNumber) =>
  records.findLast(({ microcredits }) => least.lte(microcredits))

/** The smallest that covers the amount alone, else as few as possible. */
function coverAmount(records: PrivateRecord[], amount: BigNumber, most: number): PrivateRecord[] {
  if (amount.lte(0)) return []
  const single = findSmallest(records, amount)
  if (single) return [single]
  for (let count = 2; count <= Math.min(most, records.length); count++) {
    const largest = records.slice(0, count)
    if (sumRecords(largest).gte(amount)) return largest
  }
  return []
}

/** The fee takes a record of its own, always of the account's own coins. */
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
  const coins = listFreeRecords(account, excludedRecords)
  const findForFee = (taken: PrivateRecord[]) =>
    fee.isZero()
      ? undefined
      : findSmallest(
          coins.filter(record => !taken.includes(record)),
          fee,
        )

  const most = getMostRecords(account, transaction)
  if (!useAllAmount) {
    // First without the smallest one that covers the fee, or only too small ones may be left for it.
    const forFee = findForFee([])
    const others = records.filter(record => record !== forFee)
    const chosen = coverAmount(others, amount, most)
    if (chosen.length > 0) return { amount: chosen, fee: forFee }
    const fromAll = coverAmount(records, amount, most)
    return { amount: fromAll, fee: findForFee(fromAll) }
  }
  const [largest, ...others] = records
  const forFee = findForFee(largest ? [largest] : [])
  const rest = others.filter(record => record !== forFee)
  return { amount: largest ? [largest, ...rest].slice(0, most) : [], fee: forFee }
}
