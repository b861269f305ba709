import { HARDENED } from '#core/derivation/derivation-path.ts'

const LEVELS = 6

/** The chain's keys only exist at hardened levels. Gives their numbers without that mark. */
export function parseTonPath(text: string): number[] {
  if (!text) throw new Error('[ton] Path is empty')
  const path = text.replace(/^m\//, '')
  const levels = path.split('/')
  if (levels.length !== LEVELS) throw new Error(`[ton] Path length is not right ${path}`)
  return levels.map(level => {
    if (!level.endsWith("'")) throw new Error(`[ton] Path entry is not hardened ${path}`)
    const index = level.slice(0, -1)
    if (!/^\d+$/.test(index) || Number(index) >= HARDENED) {
      throw new Error(`[ton] Path entry is not right ${path}`)
    }
    return Number(index)
  })
}
