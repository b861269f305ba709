import plugin from 'tailwindcss/plugin'
import { motions } from './motion.ts'
import { primitiveTable } from './primitive-tokens.ts'
import { breakpoints, layers } from './scales.ts'
import { shadowLayers, shadowStrength } from './shadows.ts'
import { extractTokens, type TokenTable } from './token-table.ts'
import { typography } from './typography.ts'

type Rules = Record<string, Record<string, string>>

/** The style generator's plugins for one colour table, in the order in which they apply. */
export const createPreset = (colors: TokenTable) => [
  sizesPlugin,
  breakpointsPlugin,
  colorsPlugin(colors),
  gradientsPlugin(colors),
  shadowsPlugin(colors),
  typographyPlugin,
  motionPlugin,
  scrollbarsPlugin,
]

const size = extractTokens(primitiveTable, '--size-')

const sizesPlugin = plugin(
  ({ addBase, addUtilities }) => {
    addBase(primitiveTable)
    addUtilities(boxClasses('icon-w', '--icon-width-', 'width'))
    addUtilities(boxClasses('icon-h', '--icon-height-', 'height'))
    addUtilities(iconStrokeClasses())
    addUtilities(boxClasses('spot-w', '--spot-width-', 'width'))
    addUtilities(boxClasses('spot-h', '--spot-height-', 'height'))
  },
  {
    theme: {
      spacing: extractTokens(primitiveTable, '--spacing-'),
      width: sizesWith('100vw'),
      minWidth: sizesWith('100vw'),
      maxWidth: { ...sizesWith('100vw'), none: 'none' },
      height: sizesWith('100vh'),
      minHeight: sizesWith('100vh'),
      maxHeight: { ...sizesWith('100vh'), none: 'none' },
      size: sizesWith(),
      borderRadius: extractTokens(primitiveTable, '--border-radius-'),
      backdropBlur: extractTokens(primitiveTable, '--backdrop-blur-'),
      zIndex: Object.fromEntries(Object.entries(layers).map(([name, z]) => [name, `${z}`])),
    },
  },
)

function sizesWith(screen?: string) {
  return {
    ...size,
    ...(screen && { screen }),
    auto: 'auto',
    full: '100%',
    min: 'min-content',
    max: 'max-content',
    fit: 'fit-content',
  }
}

function boxClasses(className: string, prefix: string, property: string): Rules {
  const steps = Object.entries(extractTokens(primitiveTable, prefix))
  return Object.fromEntries(
    steps.map(([step, value]) => [`.${className}-${step}`, { [property]: value }]),
  )
}

/** Icons are drawn in a box of 16 units, so their lines grow with them unless divided. */
function iconStrokeClasses(): Rules {
  const steps = Object.entries(extractTokens(primitiveTable, '--icon-border-width-'))
  return Object.fromEntries(
    steps.map(([step, value]) => [
      `.icon-stroke-${step}`,
      { 'stroke-width': `calc(${value} / ${Number(step) / 16})` },
    ]),
  )
}

const breakpointsPlugin = plugin(() => {}, {
  theme: {
    screens: Object.fromEntries(
      Object.entries(breakpoints).map(([name, width]) => [name, `${width}px`]),
    ),
  },
})

const colorWords = { transparent: 'transparent', inherit: 'inherit', current: 'currentColor' }

const backgroundColors = (table: TokenTable) => ({
  ...extractTokens(table, '--background-'),
  ...extractTokens(table, '--color-crypto-', { customPrefix: 'crypto-' }),
  ...extractTokens(table, '--color-discover-', { customPrefix: 'discover-' }),
  ...colorWords,
})

function colorsPlugin(table: TokenTable) {
  const background = backgroundColors(table)
  const text = { ...extractTokens(table, '--text-'), ...colorWords }
  const border = {
    ...extractTokens(table, '--border-', { exclude: ['--border-width'] }),
    ...colorWords,
  }
  return plugin(({ addBase }) => addBase(table), {
    theme: {
      backgroundColor: background,
      gradientColorStops: background,
      accentColor: background,
      fill: background,
      textColor: text,
      caretColor: text,
      placeholderColor: text,
      borderColor: border,
      outlineColor: border,
      ringColor: border,
      ringOffsetColor: border,
      textDecorationColor: border,
      stroke: border,
      divideColor: border,
    },
  })
}

function gradientsPlugin(table: TokenTable) {
  const glow = (role: string) => ({
    'background-image': `radial-gradient(43.56% 33.06% at 50.47% 0.14%, var(--background-${role}-strong) 0%, var(--background-${role}-transparent-0) 100%)`,
    opacity: '0.3',
  })
  const coins = Object.keys(extractTokens(table, '--color-crypto-'))
    .filter(coin => !coin.endsWith('-0'))
    .sort()
  return plugin(({ addUtilities }) =>
    addUtilities({
      '.bg-gradient-top': {
        'background-image':
          'linear-gradient(180deg, var(--background-gradient-80) 0%, var(--background-gradient-70) 60%, var(--background-gradient-0) 100%)',
      },
      '.bg-gradient-bottom': {
        'background-image':
          'linear-gradient(180deg, var(--background-gradient-0) 0%, var(--background-gradient-70) 40%, var(--background-gradient-80) 100%)',
      },
      '.bg-gradient-error': glow('error'),
      '.bg-gradient-success': glow('success'),
      '.bg-gradient-muted': glow('muted'),
      ...Object.fromEntries(
        coins.map(coin => [
          `.bg-gradient-${coin}`,
          {
            'background-image': `linear-gradient(161deg, var(--color-crypto-${coin}) 0%, var(--color-crypto-${coin}-0) 100%)`,
          },
        ]),
      ),
    }),
  )
}

function shadowsPlugin(table: TokenTable) {
  const shadows = Object.entries(shadowLayers).map(([name, layers]) => {
    const color = `rgba(0, 0, 0, ${shadowStrength(name) / 100})`
    const lengths = layers.map(layer => layer.map(length => `${length}px`).join(' '))
    return [name, lengths.map(shadow => `${shadow} ${color}`).join(', ')]
  })
  return plugin(() => {}, {
    theme: { boxShadow: Object.fromEntries(shadows), boxShadowColor: backgroundColors(table) },
  })
}

const typographyPlugin = plugin(
  ({ addUtilities }) => {
    const classes = Object.keys(typography.text).flatMap(style =>
      (['medium', 'semi-bold'] as const).map(weight => [
        weight === 'medium' ? `.${style}` : `.${style}-semi-bold`,
        {
          'font-family': 'var(--font-family-font)',
          'font-size': `var(--font-style-${style}-size)`,
          'font-weight': `var(--font-style-${style}-weight-${weight})`,
          'line-height': `var(--font-style-${style}-line-height)`,
          'letter-spacing': `var(--font-style-${style}-letter-spacing)`,
          '-webkit-font-smoothing': 'antialiased',
          '-moz-osx-font-smoothing': 'grayscale',
        },
      ]),
    )
    addUtilities(Object.fromEntries(classes))
  },
  { theme: { fontFamily: { mono: 'var(--font-family-mono)' } } },
)

const motionPlugin = plugin(() => {}, {
  theme: {
    animation: Object.fromEntries(
      Object.entries(motions).map(([name, { animation }]) => [name, `${name} ${animation}`]),
    ),
    keyframes: Object.fromEntries(
      Object.entries(motions).map(([name, { keyframes }]) => [name, keyframes]),
    ),
  },
})

const scrollbar = {
  '&::-webkit-scrollbar': { width: 'var(--size-10)', height: 'var(--size-10)' },
  '&::-webkit-scrollbar-track': { background: 'transparent' },
  '&::-webkit-scrollbar-thumb': {
    'background-color': 'var(--background-muted-strong)',
    'background-clip': 'content-box',
    border: 'var(--size-2) solid transparent',
    'border-radius': 'var(--border-radius-full)',
  },
  '&::-webkit-scrollbar-thumb:hover, &::-webkit-scrollbar-thumb:active': {
    'background-color': 'var(--background-muted-strong-hover)',
  },
}

const scrollbarsPlugin = plugin(({ addBase, addUtilities }) => {
  // Also for what nobody gave a class, such as the list of a select field.
  addBase({ '*': scrollbar })
  addUtilities({
    '.scrollbar-none': { 'scrollbar-width': 'none', '&::-webkit-scrollbar': { display: 'none' } },
    '.scrollbar-custom': scrollbar,
  })
})
