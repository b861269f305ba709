import type { CSSProperties } from 'react'
import { styled } from 'styled-components'
import {
  isStyleProperty,
  type StyleProperties,
  styleProperties,
} from '../kit/theme/style-properties.ts'

export type TextProps = StyleProperties & {
  uppercase?: boolean | undefined
  capitalize?: boolean | undefined
  /** Wins over `uppercase` and `capitalize`. */
  textTransform?: CSSProperties['textTransform']
}

const ownProperties = new Set(['uppercase', 'capitalize', 'textTransform'])

export const Text = styled.span.withConfig({
  shouldForwardProp: name => !ownProperties.has(name) && !isStyleProperty(name),
})<TextProps>`
  ${styleProperties}
  ${getTextTransform}
`

function getTextTransform({ textTransform, capitalize, uppercase }: TextProps): string {
  const transform =
    textTransform ??
    (capitalize ? 'capitalize' : uppercase ? 'uppercase' : uppercase === false && 'none')
  return transform ? `text-transform:${transform};` : ''
}

export default Text
