import { type ReactNode, useState } from 'react'
import { keyframes, styled } from 'styled-components'

export type PageScrollContainerProps = {
  className?: string | undefined
  children?: ReactNode
  /** Invites to scroll while the page is at its top. */
  withHint?: boolean | undefined
  hideScrollbar?: boolean | undefined
  isInsideDrawer?: boolean | undefined
}

/** The area of a full page that scrolls. */
export function PageScrollContainer(props: PageScrollContainerProps) {
  const { children, withHint, hideScrollbar, isInsideDrawer, ...frame } = props
  const [isAtTop, setAtTop] = useState(true)
  return (
    <Frame {...frame} style={{ paddingBottom: isInsideDrawer ? 80 : 0 }}>
      <Area
        id="page-scroller"
        $hideScrollbar={hideScrollbar}
        onScroll={event => setAtTop(event.currentTarget.scrollTop === 0)}
      >
        {children}
      </Area>
      {withHint && <Mouse aria-hidden style={{ opacity: isAtTop ? 1 : 0 }} />}
    </Frame>
  )
}

const Frame = styled.div`
  position: relative;
  flex-shrink: 0;
  width: 100%;
  height: 100%;
  overflow-y: hidden;
`

const Area = styled.div<{ $hideScrollbar?: boolean | undefined }>`
  width: 100%;
  height: 100%;
  ${({ theme }) => theme.overflow.yAuto}

  &&::-webkit-scrollbar {
    ${({ $hideScrollbar }) => $hideScrollbar && 'display: none;'}
  }
`

const roll = keyframes`
  to { opacity: 0; transform: translateY(10px); }
`

const Mouse = styled.div`
  position: absolute;
  right: 40px;
  bottom: 40px;
  width: 30px;
  height: 50px;
  border-radius: 25px;
  box-shadow: inset 0 0 0 1px ${({ theme }) => theme.colors.neutral.c80};
  pointer-events: none;
  transition: opacity 150ms ease-out;

  &::before {
    position: absolute;
    top: 8px;
    left: calc(50% - 2px);
    width: 4px;
    height: 8px;
    border-radius: 4px;
    background: ${({ theme }) => theme.colors.neutral.c80};
    content: "";
    animation: ${roll} 1250ms infinite;
  }
`
