import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'
import { findHeading, focusHeading } from '#renderer/shell/routes/focus-heading.ts'

/**
 * Gives the window the name of the page that is shown, and its heading the focus. The browser writes the
 * window's name to the disk, so a heading with "data-private" stays out of it.
 */
export function usePageArrival(): void {
  const { pathname } = useLocation()
  const lastPath = useRef(pathname)

  useEffect(() => {
    const isOther = lastPath.current !== pathname
    lastPath.current = pathname
    const windowName = document.title
    function arrive(): boolean {
      const heading = findHeading()
      const name = heading?.textContent?.trim()
      if (!heading || !name) return false
      if (heading.dataset.private === undefined) document.title = `${name} – ${windowName}`
      if (isOther) focusHeading()
      return true
    }
    const observer = new MutationObserver(() => arrive() && observer.disconnect())
    // A page may have to be loaded first.
    if (!arrive()) observer.observe(document.body, { childList: true, subtree: true })
    return () => {
      observer.disconnect()
      document.title = windowName
    }
  }, [pathname])
}
