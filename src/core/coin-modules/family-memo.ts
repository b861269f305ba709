import type { MemoPlace } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { findCoinModule } from './coin-module-registry.ts'

const commonPlace: MemoPlace = {
  write: value => ({ memo: value || undefined }),
  read: ({ memo }: TransactionCommon) => memo,
}

const placeOf = (family: string) => findCoinModule(family)?.memo ?? commonPlace

/** The change that puts a memo into the fields in which its family keeps it. */
export function buildFamilyMemoPatch(
  family: string,
  value: string | null | undefined,
  type: string | null | undefined,
  transaction: TransactionCommon,
): object {
  return placeOf(family).write(value, type, transaction)
}

/** The memo, tag or the like that the transaction carries beside its address. */
export function readFamilyMemo(transaction: TransactionCommon): string | undefined {
  return placeOf(transaction.family).read(transaction) || undefined
}

/** For families that know no other memo than text. */
export function buildTextMemo(
  value: string | number | null | undefined,
): Pick<TransactionCommon, 'memo' | 'memoType' | 'memoValue'> {
  const memo = value === null || value === undefined ? '' : String(value)
  return memo
    ? { memo, memoType: 'text', memoValue: memo }
    : { memo: undefined, memoType: null, memoValue: undefined }
}
