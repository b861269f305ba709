/** A number between -1 and 1 that looks like chance (32-bit FNV-1a with a last mix). */
export function seededNumber(seed: string, position: number): number {
  let hash = 0x811c9dc5
  for (const letter of `${seed} ${position}`)
    hash = Math.imul(hash ^ letter.charCodeAt(0), 0x01000193)
  hash = Math.imul(hash ^ (hash >>> 15), 0x2c1b3c6d)
  return ((hash ^ (hash >>> 13)) >>> 0) / 0x80000000 - 1
}
