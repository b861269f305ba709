import { useVirtualizer } from '@tanstack/react-virtual'
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'

export const ROW_HEIGHT = 73
const ROWS_BEYOND_EDGE = 5

type Input = {
  entryCount: number
  isLoading: boolean
  /** Nothing more is asked for until the failed answer is there after all. */
  hasFailed: boolean
  /** Another one stands for another list, which starts at its top. */
  listKey: string
  onLoadNextPage(): void
}

/** Draws the rows in sight of a list that scrolls with its page, and asks for more near its end. */
export function useMarketListVirtualization(input: Input) {
  const { entryCount, isLoading, hasFailed, listKey, onLoadNextPage } = input
  const list = useRef<HTMLDivElement>(null)
  const [place, setPlace] = useState<{ scroller: HTMLElement | null; top: number }>({
    scroller: null,
    top: 0,
  })
  // What stands above the list may come and go.
  useLayoutEffect(() => {
    const scroller = list.current?.closest<HTMLElement>('#page-scroller') ?? null
    const top = scroller && list.current ? measureTop(list.current, scroller) : 0
    if (scroller !== place.scroller || top !== place.top) setPlace({ scroller, top })
  })

  const virtualizer = useVirtualizer({
    count: entryCount,
    getScrollElement: () => place.scroller,
    estimateSize: () => ROW_HEIGHT,
    overscan: ROWS_BEYOND_EDGE,
    scrollMargin: place.top,
  })
  const rows = virtualizer.getVirtualItems()

  const shownKey = useRef(listKey)
  const requestedLength = useRef(-1)
  useEffect(() => {
    if (shownKey.current === listKey) return
    shownKey.current = listKey
    requestedLength.current = -1
    place.scroller?.scrollTo({ top: 0 })
  }, [listKey, place.scroller])

  const lastDrawn = rows.at(-1)?.index ?? -1
  const loadNextPage = useEffectEvent(onLoadNextPage)
  useEffect(() => {
    if (hasFailed) requestedLength.current = -1
    const isAtEnd = lastDrawn !== -1 && lastDrawn >= entryCount - 1
    if (hasFailed || !isAtEnd || isLoading || requestedLength.current >= entryCount) return
    requestedLength.current = entryCount
    loadNextPage()
  }, [lastDrawn, entryCount, isLoading, hasFailed])

  return {
    list,
    height: virtualizer.getTotalSize(),
    rows: rows.map(({ index, start }) => ({ index, start: start - place.top })),
  }
}

function measureTop(list: HTMLElement, scroller: HTMLElement): number {
  const distance = list.getBoundingClientRect().top - scroller.getBoundingClientRect().top
  return Math.round(distance + scroller.scrollTop)
}
