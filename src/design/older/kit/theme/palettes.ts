import { palette, type Scheme } from '../../../palette.ts'
import { rgba } from './color-functions.ts'

const { light, dark } = palette

/** The same in both schemes. */
const constant = {
  white: light.constant['050'],
  black: light.constant[950],
  purple: light.purple[500],
  overlay: rgba(light.constant[950], 0.65),
}

/** Behind messages, as in the banners of the other kit. */
const tintsOf = ({ green, yellow, red }: typeof light | typeof dark, opacity: number) => ({
  green: rgba(green[600], opacity),
  yellow: rgba(yellow[600], opacity),
  red: rgba(red[600], opacity),
})
const tints = { light: tintsOf(light, 0.1), dark: tintsOf(dark, 0.15) }

const translucent = (color: string) => ({
  c05: rgba(color, 0.05),
  c10: rgba(color, 0.1),
  c30: rgba(color, 0.3),
  c40: rgba(color, 0.4),
  c50: rgba(color, 0.5),
  c60: rgba(color, 0.6),
  c70: rgba(color, 0.7),
  c80: rgba(color, 0.8),
})

/**
 * What elements address as `neutral.c70`. Steps run from the page to the text in both schemes:
 * c10 of a hue is a tinted background, and text starts at c60 in grey, c80 in purple, c50 elsewhere.
 */
const lightPalette = {
  neutral: {
    c00: light.grey['050'],
    c20: light.grey[100],
    c30: light.grey[200],
    c40: light.grey[300],
    c50: light.grey[500],
    c60: light.grey[700],
    c70: light.grey[700],
    c80: light.grey[800],
    c90: light.grey[900],
    c100: light.grey[950],
  },
  primary: {
    c10: light.purple['050'],
    c20: light.purple[100],
    c30: light.purple[200],
    c40: light.purple[300],
    c50: light.purple[400],
    c60: light.purple[500],
    c70: light.purple[700],
    c80: light.purple[800],
    c90: light.purple[900],
    c100: light.purple[950],
  },
  success: {
    c10: tints.light.green,
    c50: light.green[700],
    c60: light.green[700],
    c70: light.green[700],
  },
  warning: {
    c10: tints.light.yellow,
    c30: light.yellow[300],
    c50: light.yellow[700],
    c60: light.yellow[700],
    c70: light.yellow[700],
    c80: light.yellow[800],
  },
  error: { c10: tints.light.red, c50: light.red[700], c60: light.red[700] },
  opacityDefault: translucent(light.grey[950]),
  background: {
    main: light.grey[100],
    default: light.grey[100],
    card: light.grey['050'],
    drawer: light.grey['050'],
  },
  constant,
}

export type Palette = {
  [Group in keyof typeof lightPalette]: Record<keyof (typeof lightPalette)[Group], string>
}

const darkPalette: Palette = {
  neutral: {
    c00: dark.grey['050'],
    c20: dark.grey[200],
    c30: dark.grey[200],
    c40: dark.grey[300],
    c50: dark.grey[400],
    c60: dark.grey[600],
    c70: dark.grey[700],
    c80: dark.grey[800],
    c90: dark.grey[900],
    c100: dark.grey[950],
  },
  primary: {
    c10: rgba(dark.purple[400], 0.1),
    c20: rgba(dark.purple[400], 0.2),
    c30: rgba(dark.purple[400], 0.3),
    c40: dark.purple[100],
    c50: dark.purple[200],
    c60: dark.purple[300],
    c70: dark.purple[300],
    c80: dark.purple[400],
    c90: dark.purple[600],
    c100: dark.purple[800],
  },
  success: {
    c10: tints.dark.green,
    c50: dark.green[600],
    c60: dark.green[600],
    c70: dark.green[600],
  },
  warning: {
    c10: tints.dark.yellow,
    c30: dark.yellow[100],
    c50: dark.yellow[600],
    c60: dark.yellow[600],
    c70: dark.yellow[600],
    c80: dark.yellow[700],
  },
  error: { c10: tints.dark.red, c50: dark.red[600], c60: dark.red[600] },
  opacityDefault: translucent(dark.grey[950]),
  background: {
    main: dark.grey['050'],
    default: dark.grey['050'],
    card: dark.grey[100],
    drawer: dark.grey[100],
  },
  constant,
}

export const palettes: Record<Scheme, Palette> = { light: lightPalette, dark: darkPalette }

const lightDesktopColors = {
  /** The accent of links and copy actions. */
  wallet: light.purple[800],
  pillActiveBackground: light.purple['050'],
  alertRed: light.red[700],
  lightRed: tints.light.red,
  positiveGreen: light.green[700],
  lightGreen: tints.light.green,
  orange: light.yellow[700],
  lightWarning: tints.light.yellow,
  twitter: light.blue[600],
  lightFog: light.grey[300],
  /** Messages under fields. */
  pearl: light.red[700],
  divider: light.grey[300],
  marketUp_western: light.green[700],
  marketDown_western: light.red[700],
}

export type DesktopColors = Record<keyof typeof lightDesktopColors, string>

/** Colours with names of their own, beside the groups of the palette. */
export const desktopColors: Record<Scheme, DesktopColors> = {
  light: lightDesktopColors,
  dark: {
    wallet: dark.purple[400],
    pillActiveBackground: rgba(dark.purple[400], 0.2),
    alertRed: dark.red[600],
    lightRed: tints.dark.red,
    positiveGreen: dark.green[600],
    lightGreen: tints.dark.green,
    orange: dark.yellow[600],
    lightWarning: tints.dark.yellow,
    twitter: dark.blue[600],
    lightFog: dark.grey[300],
    pearl: dark.red[600],
    divider: dark.grey[300],
    marketUp_western: dark.green[600],
    marketDown_western: dark.red[600],
  },
}

type KeysOf<Groups> = {
  [Group in keyof Groups & string]: `${Group}.${keyof Groups[Group] & string}`
}[keyof Groups & string]

/** Of a price that rose or fell. */
export const getMarketColor = ({ isNegative }: { isNegative: boolean }) =>
  isNegative ? 'marketDown_western' : 'marketUp_western'

/** A colour of the theme by name: `neutral.c70`, `background.card`, `alertRed`. */
export type ThemeColorKey = KeysOf<Palette> | keyof DesktopColors
