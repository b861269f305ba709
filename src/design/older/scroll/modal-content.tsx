import { type ReactNode, type RefObject, useLayoutEffect, useState } from 'react'
import { styled } from 'styled-components'
import { useScrollStop } from '../../norva/surfaces/layers/use-scroll-stop.ts'

export type ModalContentProps = {
  children?: ReactNode
  noScroll?: boolean | undefined
  /** Pixels above the content. */
  pt?: number | undefined
  /** Takes the area that scrolls. Without it nothing tells of content below the edge. */
  ref?: RefObject<HTMLDivElement | null> | undefined
}

/** The body of a modal: it scrolls, and its lower edge fades while it does not fit. */
export function ModalContent(props: ModalContentProps) {
  const { children, noScroll = false, pt = 20, ref, ...frame } = props
  const overflows = useOverflow(ref)
  return (
    <Frame {...frame}>
      <Area ref={ref} tabIndex={useScrollStop(ref)} $noScroll={noScroll} style={{ paddingTop: pt }}>
        {children}
      </Area>
      <Fade style={{ opacity: overflows && !noScroll ? 1 : 0 }} />
    </Frame>
  )
}

function useOverflow(ref: ModalContentProps['ref']): boolean {
  const [overflows, setOverflows] = useState(false)
  useLayoutEffect(() => {
    const area = ref?.current
    if (!area) return
    const measure = () => setOverflows(area.scrollHeight > area.clientHeight)
    const observer = new ResizeObserver(measure)
    observer.observe(area)
    return () => observer.disconnect()
  }, [ref])
  return overflows
}

const Frame = styled.div`
  position: relative;
  display: flex;
  flex: 1;
  flex-direction: column;
  overflow: hidden;
`

const padding = 24
const scrollbarWidth = 18

const Area = styled.div<{ $noScroll: boolean }>`
  position: relative;
  flex: 0 auto;
  padding: 0 ${({ $noScroll }) => ($noScroll ? padding : padding - scrollbarWidth)}px 24px ${padding}px;
  ${({ theme, $noScroll }) => ($noScroll ? 'overflow: hidden;' : theme.overflow.y)}

  &&::-webkit-scrollbar {
    width: ${scrollbarWidth}px;
  }

  &&::-webkit-scrollbar-thumb {
    border: 6px solid transparent;
    border-radius: 12px;
    background: none;
    box-shadow: inset 0 0 0 12px ${({ theme }) => theme.colors.neutral.c40};
  }
`

const Fade = styled.div`
  position: absolute;
  inset: auto 0 0;
  height: 40px;
  background: linear-gradient(transparent, var(--background-canvas-sheet));
  pointer-events: none;
  transition: opacity 150ms;
`

/** The buttons under a modal's content share its width. What is too wide to stand beside them is above. */
export const ModalFooter = styled.div`
  display: flex;
  flex-shrink: 0;
  flex-wrap: wrap;
  gap: 12px 8px;
  align-items: center;
  padding: 8px ${padding}px 24px;

  & > :not(button) {
    flex: 1 1 auto;
    max-width: 100%;
  }

  & > button,
  & > div > button {
    flex: 1 1 112px;
    height: 48px;
  }

  &:empty {
    display: none;
  }
`
