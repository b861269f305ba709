import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'
import { SearchPlaceholderCarousel } from './search-placeholder-carousel.tsx'
import { TopBarSearchPopover } from './top-bar-search-popover.tsx'
import { SHORTEST_QUERY, useSearchContext } from './use-search-context.ts'

/** Finds assets of the whole market and the user's own accounts, from every page. */
export function TopBarSearch() {
  const [query, setQuery] = useState('')
  const [isOpen, setOpen] = useState(false)
  const { pathname } = useLocation()
  const text = query.trim()
  const isIdle = !isOpen && !query

  function changeQuery(typed: string) {
    setQuery(typed)
    setOpen(true)
  }

  function leave() {
    setOpen(false)
    setQuery('')
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page is not what was searched for
  useEffect(leave, [pathname])

  const search = useSearchContext({ query: text, isOpen, onLeave: leave })

  return (
    <TopBarSearchPopover
      open={isOpen}
      onOpenChange={setOpen}
      query={query}
      onChangeQuery={changeQuery}
      // The first time it closes the panel, which has taken the key by now.
      onKeyDown={event => event.key === 'Escape' && !event.defaultPrevented && setQuery('')}
      mode={text.length < SHORTEST_QUERY ? 'suggestions' : 'results'}
      contextValue={search}
      animatedTitle={<SearchPlaceholderCarousel visible={isIdle} cycling={isIdle} />}
    />
  )
}
