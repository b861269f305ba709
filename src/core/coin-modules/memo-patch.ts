import type { TransactionCommon } from '#core/model/transaction.ts'
import { findCoinModule } from './coin-module-registry.ts'

/** The change that puts a memo into the fields in which its family keeps it. */
export function buildFamilyMemoPatch(
  family: string,
  value: string | null | undefined,
  type: string | null | undefined,
  transaction: TransactionCommon,
): object {
  const buildPatch = findCoinModule(family)?.buildMemoPatch
  return buildPatch ? buildPatch(value, type, transaction) : { memo: value || undefined }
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
