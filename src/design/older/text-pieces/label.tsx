import type { CSSProperties } from 'react'
import { styled } from 'styled-components'
import {
  isStyleProperty,
  type StyleProperties,
  styleProperties,
} from '../kit/theme/style-properties.ts'

export type LabelProps = Pick<StyleProperties, 'fontSize' | 'ff' | 'color' | 'alignItems'> & {
  /** Pixels. Without them, and for 0, the margins above and below are automatic. */
  mt?: number | undefined
  mb?: number | undefined
  ml?: number | undefined
  mr?: number | undefined
  style?: CSSProperties | undefined
}

/** The label of a form field. */
export const Label = styled.label
  .withConfig({ shouldForwardProp: name => !isStyleProperty(name) })
  .attrs<LabelProps>(({ fontSize = 4, ff = 'Inter|Medium', color = 'neutral.c70' }) => ({
    fontSize,
    ff,
    color,
  }))`
  display: flex;
  ${({ fontSize, ff, color, alignItems = 'center', theme }) =>
    styleProperties({ fontSize, ff, color, alignItems, theme })}
  margin: ${({ mt, mr = 0, mb, ml = 0 }) => `${orAuto(mt)} ${mr}px ${orAuto(mb)} ${ml}px`};
`

const orAuto = (margin: number | undefined) => (margin ? `${margin}px` : 'auto')
