import type { Intent } from '#core/model/coin-api.ts'
import type { MemoPlace } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'

export const STELLAR_MEMO_TYPES = [
  'NO_MEMO',
  'MEMO_TEXT',
  'MEMO_ID',
  'MEMO_HASH',
  'MEMO_RETURN',
] as const

export type StellarMemoType = (typeof STELLAR_MEMO_TYPES)[number]
export type StellarMemo = { type: StellarMemoType; value?: string }

/** In bytes. */
const LONGEST_TEXT = 28

/** A type that nobody knows must not pass for none: the memo would be missing. */
export function getMemo({ memo }: Pick<Intent, 'memo'>): StellarMemo {
  if (memo?.type !== 'string' || !memo.value) return { type: 'NO_MEMO' }
  const type = STELLAR_MEMO_TYPES.find(one => one === memo.kind)
  if (!type) throw new Error(`Stellar has no memo of the type ${memo.kind}`)
  return type === 'NO_MEMO' ? { type } : { type, value: memo.value }
}

export function isMemoValid({ type, value = '' }: StellarMemo): boolean {
  switch (type) {
    case 'MEMO_TEXT':
      return new TextEncoder().encode(value).length <= LONGEST_TEXT
    case 'MEMO_ID':
      return /^\d{1,20}$/.test(value) && BigInt(value) < 2n ** 64n
    case 'MEMO_HASH':
    case 'MEMO_RETURN':
      return /^[0-9a-f]{64}$/i.test(value)
    default:
      return true
  }
}

const isMemoType = (type: string | null | undefined): type is StellarMemoType =>
  STELLAR_MEMO_TYPES.some(one => one === type)

/** Whoever names no type means the one that was chosen before, or a text. */
export const stellarMemoPlace: MemoPlace = {
  write(value, type, { memoType }) {
    if (!value) return { memoType: isMemoType(type) ? type : memoType, memoValue: undefined }
    const chosen = [type, memoType].find(one => isMemoType(one) && one !== 'NO_MEMO')
    return { memoType: chosen ?? 'MEMO_TEXT', memoValue: value }
  },
  read: ({ memoValue }: TransactionCommon) => memoValue,
}
