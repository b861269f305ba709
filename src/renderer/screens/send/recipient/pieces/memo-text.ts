export type MemoLimits = {
  memoType?: string | undefined
  maxLength?: number | undefined
  /** Of a tag, which is a number. */
  memoMaxValue?: number | string | undefined
}

/** What of a typed memo the chain can take. */
export function limitMemoText(
  text: string,
  { memoType, maxLength, memoMaxValue }: MemoLimits,
): string {
  if (memoType !== 'tag') return maxLength === undefined ? text : text.slice(0, maxLength)
  const digits = text.replace(/\D/g, '')
  const isTooHigh =
    digits !== '' && memoMaxValue !== undefined && BigInt(digits) > BigInt(memoMaxValue)
  return isTooHigh ? String(memoMaxValue) : digits
}
