import { type RefObject, useLayoutEffect, useRef } from 'react'
import { useLocation } from 'react-router'

/** A new page starts at its top; going back finds a page where the user left it. */
export function useScrollMemory(area: RefObject<HTMLElement | null>): void {
  const { key, pathname } = useLocation()
  const positions = useRef(new Map<string, number>())

  // biome-ignore lint/correctness/useExhaustiveDependencies: another tab of the same page is no new page
  useLayoutEffect(() => {
    const element = area.current
    if (!element) return
    const visits = positions.current
    // Until something has scrolled, all is at its top. To set that would lay out the page in vain.
    if (visits.size > 0) element.scrollTop = visits.get(key) ?? 0
    const remember = () => visits.set(key, element.scrollTop)
    element.addEventListener('scroll', remember, { passive: true })
    return () => element.removeEventListener('scroll', remember)
  }, [pathname])
}
