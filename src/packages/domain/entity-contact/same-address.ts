/** Letters may be in either case in hexadecimal addresses, but in no others. */
export function isSameAddress(one: string, other: string): boolean {
  const [a, b] = [one.trim(), other.trim()]
  const areHexadecimal = a.startsWith('0x') && b.startsWith('0x')
  return areHexadecimal ? a.toLowerCase() === b.toLowerCase() : a === b
}
