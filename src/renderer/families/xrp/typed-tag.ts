import { MAX_DESTINATION_TAG } from '#coins/xrp/transaction/intent-memos.ts'

/** What a typed text makes of the tag: digits count, no digits clear it, too many change nothing. */
export function readTypedTag(text: string, tag: number | undefined): number | undefined {
  const digits = text.replace(/\D/g, '')
  if (!digits) return undefined
  return Number(digits) <= MAX_DESTINATION_TAG ? Number(digits) : tag
}
