export type MemoLimits = {
  memoType?: string | undefined
  maxLength?: number | undefined
  /** Of a tag, which is a number. */
  memoMaxValue?: number | string | undefined
}

/**
 * What the field holds after somebody typed. A tag that the chain cannot take changes nothing: cut
 * to the largest one, it could be another customer's.
 */
export function limitMemoText(
  text: string,
  previous: string,
  { memoType, maxLength, memoMaxValue }: MemoLimits,
): string {
  if (memoType !== 'tag') return maxLength === undefined ? text : text.slice(0, maxLength)
  const digits = text.replace(/\D/g, '')
  const isTooHigh =
    digits !== '' && memoMaxValue !== undefined && BigInt(digits) > BigInt(memoMaxValue)
  return isTooHigh ? previous : digits
}
