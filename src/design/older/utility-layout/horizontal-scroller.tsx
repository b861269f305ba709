import {
  type ComponentPropsWithRef,
  type RefObject,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { cn } from '../../norva/foundations/class-names.ts'
import { useScrollStop } from '../../norva/surfaces/layers/use-scroll-stop.ts'
import { ScrollArrow } from './scroll-arrow.tsx'

export type HorizontalScrollerProps = ComponentPropsWithRef<'div'> & {
  /** Of the row that scrolls. */
  scrollContainerClassName?: string | undefined
  /** Text keys for the arrows. */
  scrollLeftLabelKey?: string | undefined
  scrollRightLabelKey?: string | undefined
  hideGradient?: boolean | undefined
}

/** A row that scrolls sideways, with arrows where there is more to see. */
export function HorizontalScroller({
  children,
  className,
  scrollContainerClassName,
  scrollLeftLabelKey,
  scrollRightLabelKey,
  hideGradient,
  ...attributes
}: HorizontalScrollerProps) {
  const row = useRef<HTMLDivElement>(null)
  const { isAtStart, isAtEnd } = useEdges(row)
  const scroll = (left: number) => row.current?.scrollBy({ left, behavior: 'smooth' })
  return (
    <div className={cn('group relative', className)} {...attributes}>
      {!isAtStart && (
        <ScrollArrow
          direction="left"
          ariaLabelKey={scrollLeftLabelKey}
          hideGradient={hideGradient}
          onClick={() => scroll(-300)}
        />
      )}
      <div
        ref={row}
        tabIndex={useScrollStop(row)}
        className={cn(
          'scrollbar-none overflow-x-auto -outline-offset-2 outline-focus focus-visible:outline-2',
          scrollContainerClassName,
        )}
      >
        {children}
      </div>
      {!isAtEnd && (
        <ScrollArrow
          direction="right"
          ariaLabelKey={scrollRightLabelKey}
          hideGradient={hideGradient}
          onClick={() => scroll(300)}
        />
      )}
    </div>
  )
}

/** Lengths in the page are no whole pixels. */
const slack = 2

function useEdges(ref: RefObject<HTMLElement | null>) {
  const [isAtStart, setAtStart] = useState(true)
  const [isAtEnd, setAtEnd] = useState(false)
  useLayoutEffect(() => {
    const row = ref.current
    if (!row) return
    function measure() {
      if (!row) return
      setAtStart(row.scrollLeft <= slack)
      setAtEnd(row.scrollLeft + row.clientWidth >= row.scrollWidth - slack)
    }
    const observer = new ResizeObserver(measure)
    observer.observe(row)
    if (row.firstElementChild) observer.observe(row.firstElementChild)
    row.addEventListener('scroll', measure, { passive: true })
    measure()
    return () => {
      observer.disconnect()
      row.removeEventListener('scroll', measure)
    }
  }, [ref])
  return { isAtStart, isAtEnd }
}
