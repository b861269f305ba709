/**
 * Pieces of at most `size` characters. The first character of each tells whether more follow ("+")
 * or not ("="). A character of two halves is not cut: each half alone would be lost on the way.
 */
export function splitText(text: string, size: number): string[] {
  const pieces: string[] = []
  let start = 0
  while (text.length - start > size) {
    const isHighHalf = (text.charCodeAt(start + size - 1) & 0xfc00) === 0xd800
    const end = start + size - (isHighHalf ? 1 : 0)
    pieces.push(`+${text.slice(start, end)}`)
    start = end
  }
  return [...pieces, `=${text.slice(start)}`]
}
