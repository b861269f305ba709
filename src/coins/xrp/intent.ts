import type { Intent } from '#core/model/coin-api.ts'

/** The field is 32 bits wide. */
export const MAX_DESTINATION_TAG = 2 ** 32 - 1

/** Memos by their kind: `destinationTag` is a decimal text, `memos` a list of texts. */
export type XrpMemo = { type: 'map'; memos: Map<string, unknown> } | { type: 'none' }
export type XrpIntent = Intent<{ type: string }, XrpMemo>

export function getMemos({ memo }: XrpIntent): Map<string, unknown> {
  return memo?.type === 'map' ? memo.memos : new Map()
}

/** Takes numbers as decimal texts only, as intents carry them. */
export function isDestinationTag(value: unknown): value is string {
  return typeof value === 'string' && /^\d+$/.test(value) && Number(value) <= MAX_DESTINATION_TAG
}
