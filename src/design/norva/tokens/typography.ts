import type { TokenTable, Variables } from './token-table.ts'

export const fontFamilies = {
  font: 'Inter, "Liberation Sans", Arial, sans-serif',
  mono: 'Virez, "Liberation Mono", monospace',
}

export const fontWeights = { medium: 500, 'semi-bold': 600, bold: 700 }

/** Line height in pixels and letter spacing by font size in pixels. */
export const fontSteps = {
  10: { lineHeight: 12, letterSpacing: '0' },
  12: { lineHeight: 16, letterSpacing: '0' },
  14: { lineHeight: 20, letterSpacing: '-0.006em' },
  16: { lineHeight: 24, letterSpacing: '-0.011em' },
  18: { lineHeight: 24, letterSpacing: '-0.014em' },
  20: { lineHeight: 28, letterSpacing: '-0.017em' },
  24: { lineHeight: 32, letterSpacing: '-0.019em' },
  28: { lineHeight: 36, letterSpacing: '-0.02em' },
  32: { lineHeight: 40, letterSpacing: '-0.021em' },
  36: { lineHeight: 44, letterSpacing: '-0.022em' },
  40: { lineHeight: 48, letterSpacing: '-0.022em' },
  48: { lineHeight: 56, letterSpacing: '-0.022em' },
  52: { lineHeight: 60, letterSpacing: '-0.022em' },
  64: { lineHeight: 72, letterSpacing: '-0.022em' },
  80: { lineHeight: 88, letterSpacing: '-0.022em' },
  112: { lineHeight: 120, letterSpacing: '-0.022em' },
}

type FontStep = keyof typeof fontSteps

const textStyles = {
  'heading-0': 48,
  'heading-1': 40,
  'heading-2': 28,
  'heading-3': 24,
  'heading-4': 20,
  'heading-5': 18,
  'body-1': 16,
  'body-2': 14,
  'body-3': 12,
  'body-4': 10,
} satisfies Record<string, FontStep>

type DisplayStyle = { weight: keyof typeof fontWeights; steps: [FontStep, FontStep, FontStep] }

/** One step for a narrow page, one from 40rem and one from 48rem. */
const displayStyles: Record<string, DisplayStyle> = {
  'responsive-display-1': { weight: 'bold', steps: [64, 80, 112] },
  'responsive-display-2': { weight: 'semi-bold', steps: [40, 64, 80] },
  'responsive-display-3': { weight: 'semi-bold', steps: [36, 52, 64] },
  'responsive-display-4': { weight: 'semi-bold', steps: [32, 40, 52] },
}

export const typography = { text: textStyles, display: displayStyles }

const fontVariables: Variables = {
  '--font-family-font': fontFamilies.font,
  '--font-family-mono': fontFamilies.mono,
  ...Object.fromEntries(
    Object.entries(fontWeights).map(([name, weight]) => [`--font-weight-${name}`, `${weight}`]),
  ),
  ...Object.fromEntries(
    Object.entries(fontSteps).flatMap(([step, { lineHeight, letterSpacing }]) => [
      [`--font-size-${step}`, `${step}px`],
      [`--font-line-height-${step}`, `${lineHeight}px`],
      [`--font-letter-spacing-${step}`, letterSpacing],
    ]),
  ),
}

const styleVariables = (style: string, step: FontStep): Variables => ({
  [`--font-style-${style}-size`]: `var(--font-size-${step})`,
  [`--font-style-${style}-line-height`]: `var(--font-line-height-${step})`,
  [`--font-style-${style}-letter-spacing`]: `var(--font-letter-spacing-${step})`,
})

const textStyleVariables = Object.entries(textStyles).map(([style, step]) => ({
  ...styleVariables(style, step),
  [`--font-style-${style}-weight-medium`]: 'var(--font-weight-medium)',
  [`--font-style-${style}-weight-semi-bold`]: 'var(--font-weight-semi-bold)',
}))

const displayWeights = Object.entries(displayStyles).map(([style, { weight }]) => ({
  [`--font-style-${style}-weight`]: `var(--font-weight-${weight})`,
}))

/** What changes with the width of the page: `width` counts the breakpoints that were passed. */
const responsiveVariables = (width: 0 | 1 | 2): Variables =>
  Object.assign(
    { '--font-style-heading-3-size-2': `var(--font-size-${([24, 28, 32] as const)[width]})` },
    ...Object.entries(displayStyles).map(([style, { steps }]) =>
      styleVariables(style, steps[width]),
    ),
  )

export const typographyTokens: TokenTable = {
  ':root': Object.assign(
    {},
    fontVariables,
    ...textStyleVariables,
    ...displayWeights,
    responsiveVariables(0),
  ),
  '@media (min-width: 40rem)': { ':root': responsiveVariables(1) },
  '@media (min-width: 48rem)': { ':root': responsiveVariables(2) },
  '@media (min-width: 64rem)': { ':root': responsiveVariables(2) },
  '@media (min-width: 80rem)': { ':root': responsiveVariables(2) },
}
