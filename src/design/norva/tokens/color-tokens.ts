import type { Scheme } from '../../palette.ts'
import { coinColors, partnerColors } from './coin-colors.ts'
import type { TokenTable, Variables } from './token-table.ts'

/** A primitive colour such as `grey-950-10`: one for both schemes, or one for each. */
type Choice = string | [light: string, dark: string]
type Choices = Record<string, Choice>
type Role = { choices: Choices; brandChoices(hue: string): Choices }

const brandHues = { 'taliso-kova': 'purple', enterprise: 'blue', websites: 'orange' }

type Brand = keyof typeof brandHues

export const decorativeHues = [
  'orange',
  'green',
  'blue',
  'purple',
  'red',
  'yellow',
  'turquoise',
  'pink',
] as const

const decorative = (prefix: string, light: number, dark: number): Choices =>
  Object.fromEntries(
    decorativeHues.map(hue => [
      `${prefix}-${hue}`,
      [`decorative-${hue}-${light}`, `decorative-${hue}-${dark}`],
    ]),
  )

const background: Role = {
  choices: {
    canvas: 'grey-050',
    'canvas-muted': ['grey-100', 'grey-075'],
    'canvas-sheet': ['grey-050', 'grey-075'],
    'canvas-sheet-transparent': ['grey-050-0', 'grey-075-0'],
    'canvas-overlay': ['grey-950-60', 'grey-050-60'],
    'canvas-overlay-subtle': ['grey-950-30', 'grey-050-30'],
    'canvas-overlay-chart': 'grey-050-70',
    white: 'constant-050',
    grey: 'constant-300',
    black: 'constant-950',
    section: 'grey-075',
    surface: 'grey-100',
    'surface-hover': 'grey-200',
    'surface-pressed': 'grey-300',
    'surface-disabled': 'grey-100',
    'surface-transparent': ['grey-950-3', 'grey-950-8'],
    'surface-transparent-hover': ['grey-950-5', 'grey-950-12'],
    'surface-transparent-pressed': ['grey-950-10', 'grey-950-20'],
    'surface-transparent-disabled': ['grey-950-2', 'grey-950-5'],
    'surface-transparent-0': 'grey-100-0',
    base: 'grey-050',
    'base-hover': 'grey-100',
    'base-pressed': 'grey-200',
    'base-transparent': 'grey-950-0',
    'base-transparent-hover': ['grey-950-5', 'grey-950-10'],
    'base-transparent-pressed': ['grey-950-10', 'grey-950-20'],
    disabled: 'grey-200',
    'disabled-strong': 'grey-300',
    muted: 'grey-200',
    'muted-hover': 'grey-300',
    'muted-pressed': 'grey-400',
    'muted-transparent': ['grey-950-5', 'grey-950-12'],
    'muted-transparent-hover': ['grey-950-10', 'grey-950-20'],
    'muted-transparent-pressed': ['grey-950-20', 'grey-950-30'],
    'muted-transparent-disabled': ['grey-950-3', 'grey-950-8'],
    'muted-transparent-0': 'grey-950-0',
    'muted-strong': ['grey-500', 'grey-400'],
    'muted-strong-hover': ['grey-600', 'grey-500'],
    'muted-strong-pressed': ['grey-700', 'grey-600'],
    interactive: 'grey-950',
    'interactive-hover': 'grey-900',
    'interactive-pressed': 'grey-800',
    error: ['red-100', 'red-050'],
    'error-transparent': ['red-600-10', 'red-600-15'],
    'error-transparent-hover': ['red-600-20', 'red-600-30'],
    'error-transparent-pressed': ['red-600-30', 'red-600-40'],
    'error-transparent-0': 'red-600-0',
    'error-strong': ['red-700', 'red-600'],
    warning: ['yellow-100', 'yellow-050'],
    'warning-transparent': ['yellow-600-10', 'yellow-600-15'],
    'warning-strong': ['yellow-700', 'yellow-600'],
    success: ['green-100', 'green-050'],
    'success-transparent': ['green-600-10', 'green-600-15'],
    'success-transparent-hover': ['green-600-20', 'green-600-30'],
    'success-transparent-pressed': ['green-600-30', 'green-600-40'],
    'success-transparent-0': 'green-600-0',
    'success-strong': ['green-700', 'green-600'],
    'gradient-100': 'grey-050',
    'gradient-80': 'grey-050-80',
    'gradient-70': 'grey-050-70',
    'gradient-40': 'grey-050-40',
    'gradient-30': 'grey-050-30',
    'gradient-10': 'grey-050-10',
    'gradient-0': 'grey-050-0',
    // Over pictures, which are as bright in the dark scheme.
    'gradient-overlay-80': ['grey-950-80', 'grey-050-80'],
    'gradient-overlay-0': ['grey-950-0', 'grey-050-0'],
    ...decorative('decorative', 300, 200),
  },
  brandChoices: hue => ({
    accent: [`${hue}-600`, `${hue}-400`],
    'accent-hover': [`${hue}-700`, `${hue}-500`],
    'accent-pressed': [`${hue}-800`, `${hue}-600`],
    active: [`${hue}-600`, `${hue}-400`],
    'active-hover': [`${hue}-700`, `${hue}-500`],
    'active-pressed': [`${hue}-800`, `${hue}-600`],
    'active-subtle': `${hue}-050`,
    'active-subtle-hover': `${hue}-100`,
    'active-subtle-pressed': `${hue}-200`,
  }),
}

const text: Role = {
  choices: {
    black: 'constant-950',
    white: 'constant-050',
    'white-hover': 'constant-200',
    'white-pressed': 'constant-300',
    grey: 'constant-400',
    base: 'grey-950',
    'base-hover': 'grey-900',
    'base-pressed': 'grey-800',
    disabled: ['grey-500', 'grey-400'],
    muted: 'grey-700',
    'muted-hover': 'grey-800',
    'muted-pressed': 'grey-900',
    // The light 600 step is too pale on surfaces.
    'muted-subtle': ['grey-700', 'grey-600'],
    error: ['red-700', 'red-600'],
    'error-strong': ['red-800', 'red-700'],
    'error-on-interactive': ['red-400', 'red-300'],
    warning: ['yellow-700', 'yellow-600'],
    'warning-strong': ['yellow-800', 'yellow-700'],
    'warning-on-interactive': ['yellow-400', 'yellow-200'],
    success: ['green-700', 'green-600'],
    'success-strong': ['green-800', 'green-700'],
    'success-on-interactive': ['green-400', 'green-300'],
    'on-interactive': 'grey-050',
    'on-error-strong': 'grey-050',
    'on-warning-strong': 'grey-050',
    'on-success-strong': 'grey-050',
    ...decorative('decorative', 500, 500),
    'decorative-yellow': ['decorative-yellow-600', 'decorative-yellow-500'],
    'decorative-red': ['decorative-red-500', 'decorative-red-400'],
    ...decorative('decorative-strong', 800, 800),
    'decorative-strong-yellow': ['decorative-yellow-700', 'decorative-yellow-800'],
  },
  brandChoices: hue => ({
    active: [`${hue}-800`, `${hue}-400`],
    interactive: [`${hue}-800`, `${hue}-400`],
    'interactive-hover': [`${hue}-900`, `${hue}-500`],
    'interactive-pressed': [`${hue}-950`, `${hue}-600`],
    // Only the blue accent is dark enough for light text.
    'on-accent': hue === 'blue' ? ['grey-050', 'grey-950'] : ['grey-950', 'grey-050'],
  }),
}

const border: Role = {
  choices: {
    black: 'constant-950',
    white: 'constant-050',
    disabled: 'grey-300',
    base: 'grey-950',
    'base-hover': 'grey-900',
    'base-pressed': 'grey-800',
    'base-transparent-0': 'grey-950-0',
    'base-inverted': 'grey-050',
    muted: ['grey-600', 'grey-500'],
    'muted-hover': ['grey-700', 'grey-600'],
    'muted-pressed': ['grey-800', 'grey-700'],
    'muted-subtle': 'grey-300',
    'muted-subtle-hover': 'grey-400',
    'muted-subtle-pressed': 'grey-500',
    'muted-subtle-transparent': ['grey-950-10', 'grey-950-20'],
    error: 'red-600',
    'error-hover': 'red-700',
    'error-pressed': 'red-800',
    'error-transparent': 'red-600-30',
    warning: ['yellow-700', 'yellow-600'],
    success: 'green-600',
    'success-transparent': 'green-600-30',
    icon: ['grey-950-5', 'grey-950-10'],
  },
  brandChoices: hue => ({
    active: [`${hue}-700`, `${hue}-400`],
    'active-hover': [`${hue}-800`, `${hue}-500`],
    'active-pressed': [`${hue}-900`, `${hue}-600`],
    focus: `${hue}-800`,
  }),
}

const roles = { background, text, border }

/** Colours of the platform's own controls. */
const nativeColors: Record<Scheme, Variables> = {
  light: { '--color-background-native': '#f7f7f7', '--color-text-native': '#007aff' },
  dark: { '--color-background-native': '#c3c3c3', '--color-text-native': '#007aff' },
}

const borderWidths: Variables = {
  '--border-width': 'var(--stroke-1)',
  '--border-width-active': 'var(--stroke-2)',
  '--border-width-focus': 'var(--stroke-2)',
  '--border-width-stepper': 'var(--stroke-4)',
}

/** The colours by role, and the short names under which `brand` uses them. */
export function createColorTable(brand: Brand): TokenTable {
  const aliases = { ...aliasVariables(brand), ...borderWidths }
  return {
    ':root': { ...semanticColors('light'), ...aliases },
    '.dark': { ...semanticColors('dark'), ...aliases },
  }
}

function semanticColors(scheme: Scheme): Variables {
  const reference = (choice: Choice) => {
    const primitive = typeof choice === 'string' ? choice : choice[scheme === 'light' ? 0 : 1]
    return `var(--color-${scheme}-${primitive})`
  }
  const ofRoles = Object.entries(roles).flatMap(([role, { choices, brandChoices }]) => [
    ...Object.entries(choices).map(
      ([name, choice]) => [`--color-${role}-${name}`, choice] as const,
    ),
    ...Object.entries(brandHues).flatMap(([brand, hue]) =>
      Object.entries(brandChoices(hue)).map(
        ([name, choice]) => [`--color-${role}-${brandName(name, brand)}`, choice] as const,
      ),
    ),
  ])
  const ofAssets = [
    ...Object.keys(coinColors).flatMap(coin => [`crypto-${coin}`, `crypto-${coin}-0`]),
    ...Object.keys(partnerColors).map(partner => `discover-${partner}`),
  ]
  return {
    ...Object.fromEntries(ofRoles.map(([name, choice]) => [name, reference(choice)])),
    ...Object.fromEntries(ofAssets.map(name => [`--color-${name}`, reference(name)])),
    ...nativeColors[scheme],
  }
}

function aliasVariables(brand: Brand): Variables {
  const names = Object.entries(roles).flatMap(([role, { choices, brandChoices }]) => [
    ...Object.keys(choices).map(name => [`${role}-${name}`, `${role}-${name}`]),
    ...Object.keys(brandChoices('')).map(name => [
      `${role}-${name}`,
      `${role}-${brandName(name, brand)}`,
    ]),
  ])
  names.push(['background-native', 'background-native'], ['text-native', 'text-native'])
  return Object.fromEntries(names.map(([alias, name]) => [`--${alias}`, `var(--color-${name})`]))
}

/** The subtle backgrounds of the websites are named in the singular. */
const brandName = (name: string, brand: string) =>
  brand === 'websites' && name.startsWith('active-subtle') ? `${name}-website` : `${name}-${brand}`
