import { type RefObject, useEffect, useRef } from 'react'

type Options = {
  /** What the container shows, as an object that changes with it. */
  content: unknown
  loadMore: (() => void) | undefined
}

/**
 * Asks for more while the content leaves room in its container, for then nothing scrolls and asks.
 * Once for each content, so that a page that fails is not asked for over and over.
 */
export function useLoadUntilFull(
  container: RefObject<HTMLElement | null>,
  { content, loadMore }: Options,
): void {
  const askedFor = useRef<unknown>(undefined)

  useEffect(() => {
    const element = container.current
    if (!element || !loadMore || typeof ResizeObserver === 'undefined') return
    // It also answers when observing starts, without forcing a layout.
    const sizes = new ResizeObserver(() => {
      const isFull = element.scrollHeight > element.clientHeight
      if (isFull || element.clientHeight === 0 || askedFor.current === content) return
      askedFor.current = content
      loadMore()
    })
    sizes.observe(element)
    return () => sizes.disconnect()
  }, [container, content, loadMore])
}
