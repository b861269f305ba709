import {
  type ComponentPropsWithRef,
  type CSSProperties,
  type FocusEvent,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  useState,
} from 'react'
import { styled } from 'styled-components'
import { palette } from '../../palette.ts'
import { rgba } from '../kit/theme/color-functions.ts'
import {
  isStyleProperty,
  type StyleProperties,
  styleProperties,
} from '../kit/theme/style-properties.ts'
import type { UiTheme } from '../kit/theme/theme.ts'
import { isKeyboardFocusEnabled } from './keyboard-focus.ts'
import { Text } from './text.tsx'

type LayoutProperties = {
  /** Children in a row; otherwise in a column. */
  horizontal?: boolean | undefined
  /** The step of the space scale between one child and the next. */
  flow?: number | undefined
  grow?: boolean | number | undefined
  shrink?: boolean | undefined
  noShrink?: boolean | undefined
  gap?: CSSProperties['gap']
  scroll?: boolean | undefined
  relative?: boolean | undefined
  /** Covers the nearest positioned ancestor. */
  sticky?: boolean | undefined
  selectable?: boolean | undefined
  cursor?: CSSProperties['cursor']
  textTransform?: CSSProperties['textTransform']
}

export type BoxStyleProps = StyleProperties & LayoutProperties

const layoutProperties = new Set<string>([
  ...(['horizontal', 'flow', 'grow', 'shrink', 'noShrink', 'gap', 'scroll'] as const),
  ...(['relative', 'sticky', 'selectable', 'cursor', 'textTransform'] as const),
] satisfies (keyof LayoutProperties)[])

/** The flex container that screens are made of. Its own rules win over the style properties. */
export const Box = styled.div.withConfig({
  shouldForwardProp: name => !layoutProperties.has(name) && !isStyleProperty(name),
})<BoxStyleProps>`
  ${styleProperties}
  ${fixedRules}
`

export type BoxProps = ComponentPropsWithRef<typeof Box>

function fixedRules(props: BoxStyleProps & { theme: UiTheme }): string {
  const { horizontal, flow, grow, gap = 'unset', relative, sticky, cursor, textTransform } = props
  return [
    `display:flex;min-width:0;flex-direction:${horizontal ? 'row' : 'column'};`,
    `gap:${typeof gap === 'number' ? `${gap}px` : gap};`,
    grow !== undefined && grow !== false && `flex-grow:${Number(grow)};`,
    (props.noShrink || props.shrink) && `flex-shrink:${props.noShrink ? 0 : 1};`,
    props.scroll && 'overflow-y:auto;',
    (relative || sticky) && `position:${relative ? 'relative' : 'absolute'};`,
    sticky && 'inset:0;',
    props.selectable && 'user-select:text;',
    cursor && `cursor:${cursor};`,
    textTransform && `text-transform:${textTransform};`,
    // Weightless, so that a child's own margin wins.
    flow &&
      `:where(&) > * + * { margin-${horizontal ? 'left' : 'top'}:${getStep(props, flow)}px; }`,
  ]
    .filter(Boolean)
    .join('')
}

const getStep = ({ theme }: { theme: UiTheme }, flow: number) => theme.space[flow] ?? flow

/** The surface of a card without its title, for screens that restyle it. */
export const CardSurface = styled(Box).attrs(({ bg, color }) => ({
  bg: bg ?? 'background.card',
  color: color ?? 'inherit',
}))`
  border-radius: ${({ theme }) => theme.radii[1]}px;
  box-shadow: ${({ theme }) => theme.shadows[0]};
`

export type CardProps = Omit<BoxProps, 'title'> & { title?: ReactNode }

export function Card({ title, ...surface }: CardProps) {
  if (!title) return <CardSurface {...surface} />
  return (
    <Box flow={4} grow>
      <Text color="neutral.c100" ff="Inter" fontSize={6}>
        {title}
      </Text>
      <CardSurface {...surface} grow />
    </Box>
  )
}

const focusColor = palette.light.blue[500]

export const FOCUS_RING_SHADOW = [
  `inset 0 0 0 1px ${rgba(focusColor, 0.5)}`,
  `0 0 0 1px ${rgba(focusColor, 0.3)}`,
  `0 0 0 4px ${rgba(focusColor, 0.1)}`,
].join(', ')

const FocusableBox = styled(Box)<{ $ring: boolean }>`
  &:focus {
    outline: none;
    box-shadow: ${({ $ring }) => ($ring ? FOCUS_RING_SHADOW : 'none')};
  }
`

export type TabbableBoxProps = Omit<BoxProps, 'onClick'> & {
  /** Out of the tab order; a click still counts. */
  disabled?: boolean | undefined
  onClick?: ((event: MouseEvent | KeyboardEvent) => void) | undefined
  /** Never shows the focus ring. */
  unstyled?: boolean | undefined
}

/** A box that Enter and the space bar press, once the focus has come to it by keyboard. */
export function TabbableBox({ disabled, onClick, unstyled = false, ...box }: TabbableBoxProps) {
  const [isFocused, setFocused] = useState(false)
  return (
    <FocusableBox
      role={onClick && 'button'}
      tabIndex={disabled ? undefined : 0}
      {...box}
      $ring={isFocused && !unstyled}
      onClick={onClick}
      onFocus={event => {
        if (isOwn(event)) setFocused(isKeyboardFocusEnabled())
        box.onFocus?.(event)
      }}
      onBlur={event => {
        setFocused(false)
        box.onBlur?.(event)
      }}
      onKeyDown={event => {
        box.onKeyDown?.(event)
        const presses = event.key === 'Enter' || event.key === ' '
        if (!presses || !isOwn(event) || !isFocused || !isKeyboardFocusEnabled() || !onClick) return
        event.preventDefault()
        onClick(event)
      }}
    />
  )
}

/** Events of a button inside the box are not meant for the box. */
const isOwn = ({ target, currentTarget }: FocusEvent | KeyboardEvent) => target === currentTarget

export default Box
