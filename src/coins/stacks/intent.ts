import type { Intent, TextMemo } from '#core/model/coin-api.ts'

export type StacksFamilyData = {
  /** For so many cycles the coins are locked. */
  numCycles?: number
  /** What the pool wants to know, in hexadecimal. */
  signerCalldata?: string
}

export type StacksIntent = Intent<{ type: string } & StacksFamilyData, TextMemo>

/** In bytes. */
export const STACKS_MEMO_MAX_BYTES = 34

export const getMemo = ({ memo }: Pick<StacksIntent, 'memo'>): string | undefined =>
  memo?.type === 'string' && memo.value ? memo.value : undefined
