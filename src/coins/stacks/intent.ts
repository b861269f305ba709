import type { Intent, TextMemo } from '#core/model/coin-api.ts'

export type StacksFamilyData = {
  /** For so many cycles the coins are locked. */
  numCycles?: number
  /** What the pool wants to know, in hexadecimal. */
  signerCalldata?: string
}

type StacksIntentData = { type: string } & StacksFamilyData & {
    /** What the account has sent about its stake is in no block yet. */
    isStakeChanging?: boolean
  }

export type StacksIntent = Intent<StacksIntentData, TextMemo>

/** In bytes. */
export const STACKS_MEMO_MAX_BYTES = 34

export const getMemo = ({ memo }: Pick<StacksIntent, 'memo'>): string | undefined =>
  memo?.type === 'string' && memo.value ? memo.value : undefined
