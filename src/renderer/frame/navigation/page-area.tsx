import { type ReactNode, useEffect, useRef } from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'
import { SCROLL_TO_TOP_EVENT } from '#design/older/utility-layout/scroll-to-top-event.ts'
import { pageMargins } from './page-margins.ts'
import { useScrollMemory } from './use-scroll-memory.ts'

/**
 * Where a page stands and scrolls. One that scrolls by itself, or wants the room up to the edges, is
 * `absolute inset-0`.
 */
export function PageArea({ children }: { children: ReactNode }) {
  const area = useRef<HTMLElement>(null)
  useScrollMemory(area)

  useEffect(() => {
    const toTop = () => area.current?.scrollTo({ top: 0, behavior: 'smooth' })
    window.addEventListener(SCROLL_TO_TOP_EVENT, toTop)
    return () => window.removeEventListener(SCROLL_TO_TOP_EVENT, toTop)
  }, [])

  return (
    <main
      ref={area}
      id="page-scroller"
      className={cn(
        // What gets the focus, or is scrolled to, stops below a head that stays at the top.
        'relative min-h-0 grow scroll-pt-80 overflow-y-auto pt-16 pb-40',
        pageMargins,
        'has-[>.absolute]:[scrollbar-gutter:auto]',
      )}
    >
      {children}
    </main>
  )
}
