import { trimUnseen } from '#core/display/unseen-marks.ts'

export type MemoLimits = {
  memoType?: string | undefined
  maxLength?: number | undefined
}

/**
 * What the field holds after somebody typed. A tag above the maximum stands there as it is, and the
 * chain calls it an error: cut to the largest one, it could be another customer's.
 */
export function limitMemoText(text: string, { memoType, maxLength }: MemoLimits): string {
  if (memoType === 'tag') return text.replace(/\D/g, '')
  if (maxLength === undefined || text.length <= maxLength) return text
  // Of a memo that fills the field, a blank before it must not cost the end.
  return trimUnseen(text).slice(0, maxLength)
}
