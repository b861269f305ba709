import { useEffect, useRef } from 'react'
import { useLocation } from 'react-router'

/**
 * Gives the window the name of the page that is shown, and its heading the focus: otherwise a screen
 * reader says nothing, and the keyboard goes on from a button of the page before. The browser writes the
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
      const heading = document.querySelector<HTMLElement>('main h1') ?? document.querySelector('h1')
      const name = heading?.textContent?.trim()
      if (!heading || !name) return false
      if (heading.dataset.private === undefined) document.title = `${name} – ${windowName}`
      if (isOther && isFocusLeftBehind()) focusHeading(heading)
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

/** Unless a dialog is open, or a field of the new page has taken it. */
function isFocusLeftBehind(): boolean {
  return !document.activeElement?.closest('main, [role=dialog], [role=menu]')
}

function focusHeading(heading: HTMLElement): void {
  heading.tabIndex = -1
  heading.style.outline = 'none'
  heading.focus({ preventScroll: true })
}
