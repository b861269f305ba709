import type { TransactionCommon } from '#core/model/transaction.ts'

/** Families whose payments to exchanges often need a memo, a tag or the like beside the address. */
export const MEMO_TAG_FAMILIES: readonly string[] = [
  'cardano',
  'casper',
  'cosmos',
  'crypto_org',
  'hedera',
  'solana',
  'stacks',
  'stellar',
  'ton',
  'xrp',
  'canton',
]

type MemoTag = string | number | undefined

/** All fields in which a family keeps its memo. */
type MemoTagFields = {
  memo?: MemoTag
  memoType?: string | null
  memoValue?: string | null
  tag?: number
  transferId?: string
  comment?: { text?: string }
}

const readers: Record<string, (transaction: MemoTagFields) => MemoTag> = {
  xrp: ({ tag }) => tag,
  ton: ({ comment }) => comment?.text,
  stellar: ({ memoValue }) => memoValue ?? undefined,
  hedera: ({ memoValue }) => memoValue ?? undefined,
  solana: ({ memoType, memoValue }) => (memoType === 'TEXT' && memoValue) || undefined,
  casper: ({ transferId }) => transferId,
}

/** What the transaction carries beside its address. Empty text and 0 stand for nothing. */
export function getTransactionMemoTagValue(
  transaction: Pick<TransactionCommon, 'family'> & object,
): MemoTag {
  const { family } = transaction
  if (!MEMO_TAG_FAMILIES.includes(family)) return undefined
  const read = readers[family] ?? (({ memo }) => memo)
  return read(transaction as MemoTagFields)
}
