import { type RefObject, useLayoutEffect, useState } from 'react'

export type HorizontalOverflow = { canScrollLeft: boolean; canScrollRight: boolean }

/** Whether a container that scrolls sideways has more to show on either side. */
export function useHorizontalOverflowTracker(
  container: RefObject<HTMLElement | null>,
): HorizontalOverflow {
  const [overflow, setOverflow] = useState({ canScrollLeft: false, canScrollRight: false })

  useLayoutEffect(() => {
    const element = container.current
    if (!element) return
    return followOverflow(element, () => {
      const next = measureOverflow(element)
      setOverflow(last =>
        last.canScrollLeft === next.canScrollLeft && last.canScrollRight === next.canScrollRight
          ? last
          : next,
      )
    })
  }, [container])

  return overflow
}

export function measureOverflow(container: HTMLElement): HorizontalOverflow {
  const position = Math.abs(container.scrollLeft)
  const isAwayFromStart = position > 0
  // At the far end a fraction of a pixel may be left.
  const isAwayFromEnd = position < container.scrollWidth - container.clientWidth - 1
  return getComputedStyle(container).direction === 'rtl'
    ? { canScrollLeft: isAwayFromEnd, canScrollRight: isAwayFromStart }
    : { canScrollLeft: isAwayFromStart, canScrollRight: isAwayFromEnd }
}

/** Calls `measure` now and whenever the container or its first child may have changed. */
function followOverflow(container: HTMLElement, measure: () => void) {
  const sizes = typeof ResizeObserver === 'undefined' ? undefined : new ResizeObserver(measure)
  let child = container.firstElementChild
  const children = new MutationObserver(() => {
    if (child) sizes?.unobserve(child)
    child = container.firstElementChild
    if (child) sizes?.observe(child)
    measure()
  })

  measure()
  container.addEventListener('scroll', measure, { passive: true })
  sizes?.observe(container)
  if (child) sizes?.observe(child)
  children.observe(container, { childList: true })

  return () => {
    container.removeEventListener('scroll', measure)
    sizes?.disconnect()
    children.disconnect()
  }
}
