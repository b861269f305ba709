type Options = {
  prefixLength?: number
  suffixLength?: number
  separator?: string
  /** Texts up to this length stay whole. */
  threshold?: number
}

/** Keeps both ends of a long text: "bc1q...rfgs". */
export function truncateMiddle(
  text: string,
  {
    prefixLength = 4,
    suffixLength = 4,
    separator = '...',
    threshold = prefixLength + separator.length + suffixLength,
  }: Options = {},
): string {
  if (text.length <= threshold) return text
  return text.slice(0, prefixLength) + separator + text.slice(text.length - suffixLength)
}

const addressEnds = { prefixLength: 8, suffixLength: 8 }

/** Both ends of an address are what people compare: "bc1qed3m...3dmrfgsd". */
export const shortAddress = (address: string) => truncateMiddle(address, addressEnds)
