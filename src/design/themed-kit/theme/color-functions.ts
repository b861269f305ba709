import Color from 'color'

/** The colour with an alpha from 0 to 1. */
export const rgba = (color: string, alpha: number): string =>
  Color(color).alpha(alpha).rgb().string()

/** Lighter by a share of its own lightness. */
export const lighten = (color: string, ratio: number): string =>
  Color(color).lighten(ratio).rgb().string()

/** Darker by a share of its own lightness. */
export const darken = (color: string, ratio: number): string =>
  Color(color).darken(ratio).rgb().string()

/** Between two colours: weight 0 gives the first, 1 the other. */
export const mix = (color: string, other: string, weight: number): string =>
  Color(color).mix(Color(other), weight).rgb().string()

/** The colour, or its inversion where the background would swallow it. */
export function ensureContrast(color: string, background: string): string {
  if (Color(color).contrast(Color(background)) >= 1.5) return color
  return Color(color).rotate(180).negate().rgb().string()
}
