type MemoLimits = { type?: string | undefined; maxValue?: number | string | undefined }

/**
 * The memo that a typed text stands for. Nothing when the chain cannot take it: cut to its size, a
 * tag would be another customer's.
 */
export function readTypedMemo(text: string, { type, maxValue }: MemoLimits): string | undefined {
  if (type !== 'tag') return text
  const digits = text.replace(/\D/g, '')
  const isTooHigh = digits !== '' && maxValue !== undefined && BigInt(digits) > BigInt(maxValue)
  return isTooHigh ? undefined : digits
}
