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

const padding = 20
const scrollbarWidth = 18

const Area = styled.div<{ $noScroll: boolean }>`
  position: relative;
  flex: 0 auto;
  padding: 0 ${({ $noScroll }) => ($noScroll ? padding : padding - scrollbarWidth)}px 40px ${padding}px;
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
  background: linear-gradient(rgba(255, 255, 255, 0), ${({ theme }) => theme.colors.background.card});
  pointer-events: none;
  transition: opacity 150ms;
`

/** The buttons under a modal's content; one alone stands at the right. */
export const ModalFooter = styled.div`
  display: flex;
  align-items: center;
  justify-content: space-between;
  gap: 10px;
  padding: 15px 20px;
  border-top: 1px solid ${({ theme }) => theme.colors.neutral.c40};

  & > :only-child {
    margin-left: auto;
  }

  &:empty {
    display: none;
  }
`
