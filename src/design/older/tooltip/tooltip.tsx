import Tippy, { type TippyProps } from '@tippyjs/react'
import { type CSSProperties, type ReactNode, type RefObject, useRef } from 'react'
import { styled } from 'styled-components'
import { followCursor as followCursorPlugin, roundArrow } from 'tippy.js'
import type { UiTheme } from '../kit/theme/theme.ts'
import 'tippy.js/animations/shift-toward.css'
import 'tippy.js/dist/svg-arrow.css'

export type TooltipProps = {
  children?: ReactNode
  /** Without it no hint shows. */
  content?: ReactNode
  placement?: TippyProps['placement']
  /** Milliseconds before the hint shows. */
  delay?: number | undefined
  enabled?: boolean | undefined
  arrow?: boolean | undefined
  hideOnClick?: boolean | undefined
  followCursor?: TippyProps['followCursor']
  /** "error-strong" makes an error of the hint. */
  tooltipBg?: string | undefined
  containerStyle?: CSSProperties | undefined
  onShow?: (() => void) | undefined
}

/** A hint that shows beside its anchor, the children, while the pointer or the focus is on them. */
export function Tooltip(props: TooltipProps) {
  const {
    children,
    content,
    placement = 'top',
    delay,
    enabled = true,
    arrow = true,
    ...rest
  } = props
  const { hideOnClick = true, followCursor, tooltipBg, containerStyle, onShow, ...box } = rest
  const anchor = useRef<HTMLDivElement>(null)
  return (
    <>
      <Anchor {...box} ref={anchor} style={containerStyle}>
        {children}
      </Anchor>
      <Hint
        className={`bg-${tooltipBg ?? 'base'}`}
        $isError={tooltipBg === 'error-strong'}
        reference={anchor as RefObject<Element>}
        content={<HintText>{content}</HintText>}
        disabled={!content || !enabled}
        placement={placement}
        delay={[delay ?? null, 0]}
        arrow={arrow && roundArrow}
        hideOnClick={hideOnClick}
        followCursor={followCursor ?? false}
        onShow={() => onShow?.()}
      />
    </>
  )
}

const Anchor = styled.div`
  display: inline-flex;
  flex-shrink: 1;
  min-width: 0;
  max-width: 100%;
`

/** The theme of the positioning library has the name that styled components give to theirs. */
export const ThemedTippy = (props: TippyProps) => (
  <Tippy
    {...props}
    theme="taliso"
    trigger="mouseenter focusin" // the focus is on a control inside the anchor
    animation="shift-toward"
    duration={[150, 100]}
    plugins={[followCursorPlugin]}
  />
)

const Hint = styled(ThemedTippy)<{ $isError: boolean }>`
  && {
    position: relative;
    border-radius: 4px;
    outline: 0;
    background: ${getFill};
    transition-property: transform, visibility, opacity;
  }

  && > .tippy-svg-arrow {
    fill: ${getFill};
  }
`

function getFill({ theme, $isError }: { theme: UiTheme; $isError: boolean }) {
  return $isError ? theme.colors.error.c50 : theme.colors.neutral.c100
}

const HintText = styled.div`
  padding: 5px 9px;
  color: ${({ theme }) => theme.colors.background.card};
  font: 600 10px Inter, sans-serif;
  text-align: center;
  overflow-wrap: anywhere;
`
