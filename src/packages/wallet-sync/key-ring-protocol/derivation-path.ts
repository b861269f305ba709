import { HARDENED } from '#core/derivation/derivation-path.ts'

/** Of streams: "m/0'/16'/0'" as numbers. The root's path "m/" has none. */
export function toIndexArray(path: string | readonly number[]): number[] {
  if (typeof path !== 'string') return [...path]
  const levels = path.replace(/^m\//, '')
  return levels === '' ? [] : levels.split('/').map(parseLevel)
}

export function toPathText(path: string | readonly number[]): string {
  if (typeof path === 'string') return path
  const levels = path.map(index => (index >= HARDENED ? `${index - HARDENED}'` : `${index}`))
  return `m/${levels.join('/')}`
}

function parseLevel(level: string): number {
  const [, digits, mark] = /^(\d+)(['h]?)$/.exec(level) ?? []
  if (!digits || Number(digits) >= HARDENED) throw new Error(`"${level}" is no index of a path`)
  return Number(digits) + (mark ? HARDENED : 0)
}
