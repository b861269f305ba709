import { readLocal, writeLocal } from '#renderer/devtools/storage/local-values.ts'

const KEY = 'devtools.themeSwitcher'

/** In pixels from the window's left and top edges. */
export type Position = { x: number; y: number }

/** All of the switcher stays in the window, below the top bar. */
export const clampPosition = ({ x, y }: Position): Position => ({
  x: clamp(x, 10, innerWidth - 130),
  y: clamp(y, 60, innerHeight - 60),
})

const clamp = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most))

export function readPosition(): Position {
  const { x, y } = Object(readLocal(KEY))
  const isStored = Number.isFinite(x) && Number.isFinite(y)
  // The window may have become smaller.
  return clampPosition(isStored ? { x, y } : { x: innerWidth, y: innerHeight })
}

export const writePosition = (position: Position) => writeLocal(KEY, position)
