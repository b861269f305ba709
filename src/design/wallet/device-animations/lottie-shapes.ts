/** Shapes of the animation player's file format, as far as drawings made in code need them. */
export type Shape = { ty: string; [detail: string]: unknown }

export const FRAMES_PER_SECOND = 30

export type Value = number | number[]
/** A fixed value, or values at times in seconds with a soft way from one to the next. */
export type Motion = Value | { at: [seconds: number, value: Value][] }

const softly = { i: { x: [0.4], y: [1] }, o: { x: [0.6], y: [0] } }

function property(motion: Motion, write: (value: Value) => Value = value => value) {
  if (typeof motion === 'number' || Array.isArray(motion)) return { a: 0, k: write(motion) }
  return {
    a: 1,
    k: motion.at.map(([seconds, value]) => ({
      t: seconds * FRAMES_PER_SECOND,
      s: [write(value)].flat(),
      ...softly,
    })),
  }
}

/** Later shapes lie below earlier ones, as the format has it. */
export function group(
  shapes: Shape[],
  {
    at = [0, 0],
    scale = 100,
    opacity = 100,
  }: { at?: Motion; scale?: Motion; opacity?: Motion } = {},
): Shape {
  const place = {
    p: property(at),
    s: property(scale, size => [size, size].flat()),
    o: property(opacity),
  }
  return { ty: 'gr', it: [...shapes, { ty: 'tr', a: property([0, 0]), r: property(0), ...place }] }
}

/** Around its centre. */
export const box = (size: [number, number], radius: number): Shape => ({
  ty: 'rc',
  p: property([0, 0]),
  s: property(size),
  r: property(radius),
})

export const disc = (diameter: number): Shape => ({
  ty: 'el',
  p: property([0, 0]),
  s: property([diameter, diameter]),
})

export const line = (...points: [number, number][]): Shape => ({
  ty: 'sh',
  ks: { a: 0, k: { v: points, i: points.map(still), o: points.map(still), c: false } },
})
const still = () => [0, 0]

/** Shows only the beginning of the lines in its group, in percent. */
export const upTo = (end: Motion): Shape => ({
  ty: 'tm',
  s: property(0),
  e: property(end),
  o: property(0),
})

export const fill = (color: string): Shape => ({ ty: 'fl', c: colour(color), o: property(100) })

export const stroke = (color: string, width = 2): Shape => ({
  ty: 'st',
  c: colour(color),
  o: property(100),
  w: property(width),
  lc: 2,
  lj: 2,
})

/** From "#rrggbb". */
function colour(hex: string) {
  const parts = [1, 3, 5].map(start => Number.parseInt(hex.slice(start, start + 2), 16) / 255)
  return property(parts)
}
