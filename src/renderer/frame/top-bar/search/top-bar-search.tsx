import { useState } from 'react'
import { SearchPlaceholderCarousel } from './search-placeholder-carousel.tsx'
import { TopBarSearchPopover } from './top-bar-search-popover.tsx'
import { SHORTEST_QUERY, useSearchContext } from './use-search-context.ts'

/** Finds assets of the whole market and the user's own accounts, from every page. */
export function TopBarSearch() {
  const [query, setQuery] = useState('')
  const [isOpen, setOpen] = useState(false)
  const text = query.trim()
  const isIdle = !isOpen && !query

  function changeQuery(typed: string) {
    setQuery(typed)
    setOpen(true)
  }

  const search = useSearchContext({
    query: text,
    isOpen,
    onLeave: () => {
      setOpen(false)
      setQuery('')
    },
  })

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
