import type { Scheme } from '../../../palette.ts'
import { type DesktopColors, desktopColors, type Palette, palettes } from './palettes.ts'

/** Steps 0 to 10, in pixels. Larger numbers are no steps: they are pixels themselves. */
const space = [0, 4, 8, 12, 16, 20, 24, 32, 40, 48, 64]

const radii = [0, 8, 12, 16]

/** By step, and by the name of the kit's text variant. */
const fontSizes = Object.assign([10, 11, 12, 13, 14, 16, 18, 22, 28, 36], {
  h1: 36,
  h2: 28,
  h3: 24,
  h2Inter: 28,
  h3Inter: 24,
  h4Inter: 20,
  h5Inter: 18,
  large: 18,
  largeLineHeight: 18,
  body: 16,
  bodyLineHeight: 16,
  paragraph: 14,
  paragraphLineHeight: 14,
  small: 12,
  extraSmall: 12,
  tiny: 11,
  micro: 10,
})

export type UiTextVariant = Exclude<keyof typeof fontSizes, keyof number[]>

const fontWeights = { regular: 400, medium: 500, semiBold: 600, bold: 700 }

const sizes = { topBarHeight: 56 }

const shadows = ['none', '0 4px 16px rgba(0, 0, 0, 0.1)']

/** Width of a scrollbar. It is no step of `space`, so that it can stand as a padding. */
const trackSize = 12

export type UiTheme = {
  theme: Scheme
  colors: Palette & DesktopColors & { palette: Palette }
  space: number[]
  radii: number[]
  fontSizes: typeof fontSizes
  fontWeights: typeof fontWeights
  sizes: typeof sizes
  shadows: string[]
  /** Style snippets for areas that scroll. */
  overflow: { y: string; yAuto: string; xy: string; trackSize: number }
}

declare module 'styled-components' {
  export interface DefaultTheme extends UiTheme {}
}

/** One theme serves the kit and the desktop's own elements. */
export const themes: Record<Scheme, UiTheme> = {
  light: createTheme('light'),
  dark: createTheme('dark'),
}

function createTheme(scheme: Scheme): UiTheme {
  const palette = palettes[scheme]
  const scrollbars = scrollbarStyle(palette)
  return {
    theme: scheme,
    colors: { ...palette, ...desktopColors[scheme], palette },
    space,
    radii,
    fontSizes,
    fontWeights,
    sizes,
    shadows,
    overflow: {
      y: `overflow-y:scroll;${scrollbars}`,
      yAuto: `overflow-y:auto;${scrollbars}`,
      xy: `overflow:scroll;${scrollbars}`,
      trackSize,
    },
  }
}

function scrollbarStyle({ neutral }: Palette) {
  return `
  &::-webkit-scrollbar { width: ${trackSize}px; height: ${trackSize}px; }
  &::-webkit-scrollbar-track { background: transparent; }
  &::-webkit-scrollbar-corner { background: transparent; }
  &::-webkit-scrollbar-thumb {
    border: 3px solid transparent;
    border-radius: ${trackSize}px;
    background-color: ${neutral.c50};
    background-clip: content-box;
  }
  &::-webkit-scrollbar-thumb:hover { background-color: ${neutral.c70}; }
`
}
