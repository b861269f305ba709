export const isSameAddress = (one: string, other: string): boolean =>
  toComparableAddress(one) === toComparableAddress(other)

/** Letters may be in either case in hexadecimal addresses, but in no others. */
export function toComparableAddress(address: string): string {
  const text = address.trim()
  return text.startsWith('0x') ? text.toLowerCase() : text
}
