import type { MockRandom } from '#core/model/coin-module-descriptor.ts'

/** The same numbers for the same seed, for made-up data that must not change between runs. */
export function createSeededRandom(seed: string): MockRandom {
  let state = hashText(seed)
  const next = () => {
    state = (state + 0x9e3779b9) | 0
    let mixed = Math.imul(state ^ (state >>> 16), 0x21f0aaad)
    mixed = Math.imul(mixed ^ (mixed >>> 15), 0x735a2d97)
    return ((mixed ^ (mixed >>> 15)) >>> 0) / 2 ** 32
  }
  return { next, nextInt: max => Math.floor(next() * (max + 1)) }
}

/** FNV-1a */
function hashText(text: string): number {
  let hash = 0x811c9dc5
  for (const character of text) {
    hash = Math.imul(hash ^ (character.codePointAt(0) ?? 0), 0x01000193)
  }
  return hash
}

const HEX = '0123456789abcdef'

export function randomHex(random: MockRandom, length: number): string {
  return Array.from({ length }, () => HEX[random.nextInt(15)]).join('')
}
