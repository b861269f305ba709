import { palette, type Scheme } from '../../palette.ts'
import { coinColors, partnerColors } from './coin-colors.ts'
import type { Variables } from './token-table.ts'

/** Per cent of opacity at which a colour is also needed, by scheme and colour. */
const opacities: Record<Scheme, Record<string, number[]>> = {
  light: {
    'grey-050': [0, 3, 5, 10, 20, 30, 40, 50, 60, 70, 80, 90],
    'grey-075': [0],
    'grey-100': [0],
    'grey-200': [0],
    'grey-300': [50],
    'grey-600': [0],
    'grey-950': [0, 2, 3, 5, 10, 20, 30, 40, 50, 60, 70, 80, 90],
    'red-400': [0, 10],
    'red-600': [0, 10, 20, 30, 50],
    'green-600': [0, 10, 20, 30, 50],
    'yellow-600': [0, 10],
  },
  dark: {
    'grey-050': [0, 5, 10, 20, 30, 40, 50, 60, 70, 80, 90],
    'grey-075': [0],
    'grey-100': [0],
    'grey-200': [0],
    'grey-300': [50],
    'grey-500': [0],
    'grey-950': [0, 3, 5, 8, 10, 12, 20, 30, 40, 50, 60, 70, 80, 90],
    'red-600': [0, 10, 15, 30, 40, 50],
    'green-600': [0, 10, 15, 30, 40, 50],
    'yellow-600': [0, 10, 15],
  },
}

/** The colours of one scheme by hue and step: `grey` has `050`, `950-10` and so on. */
export function primitiveColors(scheme: Scheme): Record<string, Record<string, string>> {
  return Object.fromEntries(
    Object.entries(palette[scheme]).map(([hue, ramp]) => [
      hue,
      Object.fromEntries(
        Object.entries<string>(ramp).flatMap(([step, color]) => [
          [step, color],
          ...(opacities[scheme][`${hue}-${step}`] ?? []).map(percent => [
            `${step}-${percent}`,
            withOpacity(color, percent),
          ]),
        ]),
      ),
    ]),
  )
}

export const primitiveColorVariables = (scheme: Scheme): Variables => ({
  ...Object.fromEntries(
    Object.entries(primitiveColors(scheme)).flatMap(([hue, ramp]) =>
      Object.entries(ramp).map(([step, color]) => [`--color-${scheme}-${hue}-${step}`, color]),
    ),
  ),
  ...Object.fromEntries(
    Object.entries(coinColors).flatMap(([coin, color]) => [
      [`--color-${scheme}-crypto-${coin}`, color],
      [`--color-${scheme}-crypto-${coin}-0`, withOpacity(color, 0)],
    ]),
  ),
  ...Object.fromEntries(
    Object.entries(partnerColors).map(([partner, color]) => [
      `--color-${scheme}-discover-${partner}`,
      color,
    ]),
  ),
})

function withOpacity(hex: string, percent: number): string {
  const [red, green, blue] = [1, 3, 5].map(start =>
    Number.parseInt(hex.slice(start, start + 2), 16),
  )
  // Half a step below, as 8-bit colours have no exact 70 and 90 per cent.
  const opacity = { 70: 0.698, 90: 0.898 }[percent] ?? percent / 100
  return `rgba(${red}, ${green}, ${blue}, ${opacity})`
}
