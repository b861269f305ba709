import { type RefObject, useEffect, useState } from 'react'
import { getEnv } from '#core/env/env.ts'

/** Whether the element has been in sight of the page's scroll area since it was drawn. */
export function useHasBeenSeen(element: RefObject<HTMLElement | null>): boolean {
  const [hasBeenSeen, setSeen] = useState(() => Boolean(getEnv('PLAYWRIGHT_RUN')))
  useEffect(() => {
    if (hasBeenSeen || !element.current) return
    const observer = new IntersectionObserver(
      entries => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) setSeen(true)
      },
      { root: element.current.closest('#page-scroller'), rootMargin: '-48px', threshold: 0 },
    )
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [element, hasBeenSeen])
  return hasBeenSeen
}
