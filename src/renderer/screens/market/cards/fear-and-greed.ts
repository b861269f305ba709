const levels = [
  { upTo: 20, level: 'fearPlus', color: 'error' },
  { upTo: 40, level: 'fear', color: 'warning' },
  { upTo: 60, level: 'neutral', color: 'muted' },
  { upTo: 80, level: 'greed', color: 'success' },
  { upTo: Number.POSITIVE_INFINITY, level: 'greedPlus', color: 'success' },
] as const

type Level = (typeof levels)[number]
export type FearAndGreedLevel = Level['level']

/** The text key of what an index from 0 to 100 means. */
export function getFearAndGreedLevelKey(value: number): `fearAndGreed.levels.${FearAndGreedLevel}` {
  return `fearAndGreed.levels.${findLevel(value).level}`
}

/** A colour token of the design system. */
export function getFearAndGreedLevelColor(value: number): Level['color'] {
  return findLevel(value).color
}

/** The rules of the United Kingdom allow no such index. */
export function isFearAndGreedAvailable(region: string | null | undefined): boolean {
  return region !== 'GB'
}

function findLevel(value: number): Level {
  return levels.find(({ upTo }) => value <= upTo) as Level
}
