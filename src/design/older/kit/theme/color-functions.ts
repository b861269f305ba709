import { hsl, rgb } from 'd3-color'
import { getLuminance } from '../../../luminance.ts'

/** The colour with an alpha from 0 to 1. */
export const rgba = (color: string, alpha: number): string =>
  rgb(color).copy({ opacity: alpha }).formatRgb()

/** Lighter by a share of its own lightness. */
export function lighten(color: string, ratio: number): string {
  const { h, s, l, opacity } = hsl(color)
  return hsl(h, s, l * (1 + ratio), opacity)
    .clamp()
    .formatRgb()
}

/** Darker by a share of its own lightness. */
export const darken = (color: string, ratio: number): string => lighten(color, -ratio)

/** Between two colours: weight 0 gives the first, 1 the other. */
export function mix(color: string, other: string, weight: number): string {
  const [from, to] = [rgb(color), rgb(other)]
  const between = (key: 'r' | 'g' | 'b' | 'opacity') => from[key] + (to[key] - from[key]) * weight
  return rgb(between('r'), between('g'), between('b'), between('opacity')).formatRgb()
}

/** The colour, or its inversion where the background would swallow it. */
export function ensureContrast(color: string, background: string): string {
  const [darker, lighter] = [getLuminance(color), getLuminance(background)].toSorted(
    (one, other) => one - other,
  ) as [number, number]
  if ((lighter + 0.05) / (darker + 0.05) >= 1.5) return color
  const { h, s, l, opacity } = hsl(color)
  const { r, g, b } = hsl(h + 180, s, l).rgb()
  return rgb(255 - r, 255 - g, 255 - b, opacity).formatRgb()
}
