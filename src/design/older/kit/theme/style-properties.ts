import type { CSSProperties } from 'react'
import { fontFamilyStyle } from './fonts.ts'
import type { ThemeColorKey } from './palettes.ts'
import type { UiTextVariant, UiTheme } from './theme.ts'

/** Which scale of the theme each property reads. */
const names = {
  space: [
    ...(['m', 'mt', 'mr', 'mb', 'ml', 'mx', 'my'] as const),
    ...(['margin', 'marginTop', 'marginRight', 'marginBottom', 'marginLeft'] as const),
    ...(['p', 'pt', 'pr', 'pb', 'pl', 'px', 'py'] as const),
    ...(['padding', 'paddingTop', 'paddingRight', 'paddingBottom', 'paddingLeft'] as const),
    ...(['paddingX', 'rowGap', 'columnGap'] as const),
  ],
  colors: ['color', 'bg', 'backgroundColor', 'borderColor', 'stroke'],
  fontSizes: ['fontSize'],
  fontWeights: ['fontWeight'],
  sizes: ['width', 'minWidth', 'maxWidth', 'height', 'minHeight', 'maxHeight'],
  radii: ['borderRadius'],
  shadows: ['boxShadow'],
  none: [
    ...(['lineHeight', 'letterSpacing', 'textAlign', 'fontStyle', 'opacity'] as const),
    ...(['display', 'overflow', 'overflowY', 'border'] as const),
    ...(['alignItems', 'alignContent', 'alignSelf', 'justifyContent'] as const),
    ...(['flexDirection', 'flexWrap', 'flex', 'flexGrow', 'flexShrink'] as const),
    ...(['gridTemplateColumns', 'gridTemplateRows', 'gridColumn', 'gridRow'] as const),
    ...(['position', 'top', 'right', 'bottom', 'left', 'zIndex'] as const),
  ],
} as const

type Scale = keyof typeof names
type NameOn<S extends Scale> = (typeof names)[S][number]

/** A step of the scale; a number beyond it is pixels, and text is any CSS length. */
type Length = number | string
export type ThemeColor = ThemeColorKey | (string & {})

export type StyleProperties = Pick<CSSProperties, NameOn<'none'>> & {
  [Name in NameOn<'space' | 'sizes' | 'radii' | 'shadows'>]?: Length | undefined
} & {
  [Name in NameOn<'colors'>]?: ThemeColor | undefined
} & {
  fontSize?: UiTextVariant | Length | undefined
  fontWeight?: keyof UiTheme['fontWeights'] | CSSProperties['fontWeight']
  /** "Family|Weight", such as "Inter|SemiBold". */
  ff?: string | undefined
}

/** Names that are not those of their CSS properties. */
const declarations: Record<string, string[]> = {
  m: ['margin'],
  mt: ['margin-top'],
  mr: ['margin-right'],
  mb: ['margin-bottom'],
  ml: ['margin-left'],
  mx: ['margin-left', 'margin-right'],
  my: ['margin-top', 'margin-bottom'],
  p: ['padding'],
  pt: ['padding-top'],
  pr: ['padding-right'],
  pb: ['padding-bottom'],
  pl: ['padding-left'],
  px: ['padding-left', 'padding-right'],
  py: ['padding-top', 'padding-bottom'],
  paddingX: ['padding-left', 'padding-right'],
  bg: ['background-color'],
}

const wholes = new Set(['m', 'margin', 'p', 'padding', 'border', 'flex', 'overflow'])
const plainNumbers = new Set([
  'lineHeight',
  'fontWeight',
  'opacity',
  'zIndex',
  'flex',
  'flexGrow',
  'flexShrink',
  'gridColumn',
  'gridRow',
])

type Rule = { declare: string[]; scale: Scale; unit: string; rank: 0 | 1 | 2 }

const rules = new Map<string, Rule>(
  Object.entries(names).flatMap(([scale, ofScale]) =>
    ofScale.map(name => {
      const declare = declarations[name] ?? [
        name.replace(/[A-Z]/g, capital => `-${capital.toLowerCase()}`),
      ]
      const unit = plainNumbers.has(name) ? '' : 'px'
      const rank = wholes.has(name) ? 0 : declare.length > 1 ? 1 : 2
      return [name, { declare, scale: scale as Scale, unit, rank }]
    }),
  ),
)

/** The CSS of an element's style properties. In whatever order they stand, `mt` wins over `m`. */
export function styleProperties(props: StyleProperties & { theme: UiTheme }): string {
  const ranks = [fontFamilyStyle(props), '', '']
  for (const name in props) {
    const rule = rules.get(name)
    if (!rule) continue
    const value = props[name as keyof StyleProperties]
    if (value === undefined || value === null) continue
    const text = toCssValue(value, rule, props.theme)
    for (const property of rule.declare) ranks[rule.rank] += `${property}:${text};`
  }
  return ranks.join('')
}

function toCssValue(value: string | number, { scale, unit }: Rule, theme: UiTheme): string {
  const step = scale === 'none' ? value : findStep(value, scale, theme)
  return typeof step === 'number' && step !== 0 ? `${step}${unit}` : `${step}`
}

function findStep(value: string | number, scale: Exclude<Scale, 'none'>, theme: UiTheme) {
  if (scale === 'colors') return getThemeColor(theme, value as string)
  const steps = theme[scale] as Record<string | number, string | number>
  if (scale === 'space' && typeof value === 'number' && value < 0) return -(steps[-value] ?? -value)
  return steps[value] ?? value
}

/** The colour under a key such as `neutral.c70`; what is no key is a colour itself. */
export function getThemeColor(theme: UiTheme, key: ThemeColor): string {
  const colors: Record<string, string | object> = theme.colors
  const [group = '', step = ''] = key.split('.')
  const found = colors[group]
  const color = found instanceof Object ? (found as Record<string, string>)[step] : found
  return color ?? key
}

/** Attributes that the browser itself reads from these elements. */
const attributes: Record<string, string[]> = {
  img: ['width', 'height'],
  input: ['width', 'height', 'size'],
  canvas: ['width', 'height'],
  video: ['width', 'height'],
  svg: ['width', 'height', 'visibility'],
}

export const isStyleProperty = (name: string): boolean => rules.has(name) || name === 'ff'

/** Keeps style properties off the page, but gives them to components, which may want them. */
export function shouldForwardStyleProp(name: string, element: unknown): boolean {
  if (typeof element !== 'string') return true
  return !isStyleProperty(name) || Boolean(attributes[element]?.includes(name))
}
