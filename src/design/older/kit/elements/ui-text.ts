import type { CSSProperties } from 'react'
import { uiElementFactory } from '../theme/element-factory.ts'
import { isStyleProperty, type StyleProperties } from '../theme/style-properties.ts'
import type { UiTextVariant } from '../theme/theme.ts'

type OwnProperties = {
  variant?: UiTextVariant | undefined
  whiteSpace?: CSSProperties['whiteSpace']
  textTransform?: CSSProperties['textTransform']
  uppercase?: boolean | undefined
  textOverflow?: CSSProperties['textOverflow']
}

export type UiTextProps = StyleProperties & OwnProperties

/** Line height and weight of each variant; the theme's `fontSizes` has its size. */
const typography: Record<UiTextVariant, string> = {
  h1: 'line-height:1.2;font-weight:600;letter-spacing:-0.02em;',
  h2: 'line-height:1.25;font-weight:600;letter-spacing:-0.01em;',
  h3: 'line-height:1.25;font-weight:600;letter-spacing:-0.01em;',
  h2Inter: 'line-height:1.25;font-weight:600;letter-spacing:-0.01em;',
  h3Inter: 'line-height:1.25;font-weight:600;letter-spacing:-0.01em;',
  h4Inter: 'line-height:1.25;font-weight:600;',
  h5Inter: 'line-height:1.25;font-weight:600;',
  large: 'line-height:1.25;',
  largeLineHeight: 'line-height:1.5;',
  body: 'line-height:1.25;',
  bodyLineHeight: 'line-height:1.5;',
  paragraph: 'line-height:1.25;',
  paragraphLineHeight: 'line-height:1.5;',
  small: 'line-height:1.25;',
  extraSmall: 'line-height:1.25;',
  tiny: 'line-height:1.25;',
  micro: 'line-height:1.25;',
}

const ownProperties = new Set<string>([
  ...(['variant', 'whiteSpace', 'textTransform', 'uppercase', 'textOverflow'] as const),
] satisfies (keyof OwnProperties)[])

/** The kit's text, a span; `as` draws it as another tag. */
export const UiText = uiElementFactory.span
  .withConfig({ shouldForwardProp: name => !ownProperties.has(name) && !isStyleProperty(name) })
  .attrs<UiTextProps>(({ variant = 'body', fontSize, color }) => ({
    fontSize: fontSize ?? variant,
    color: color ?? 'neutral.c100',
  }))`
  font-weight: 500;
  ${({ variant = 'body' }) => typography[variant]}
  ${getTextRules}
`

function getTextRules({ whiteSpace, textOverflow, textTransform, uppercase }: UiTextProps): string {
  const transform = textTransform ?? (uppercase ? 'uppercase' : uppercase === false && 'none')
  return [
    `white-space:${whiteSpace ?? 'normal'};`,
    textOverflow && `text-overflow:${textOverflow};`,
    transform && `text-transform:${transform};`,
  ]
    .filter(Boolean)
    .join('')
}
