import { useVirtualizer } from '@tanstack/react-virtual'
import { useRef } from 'react'

/** For `VirtualTableRows` in a table that scrolls by itself: its root takes `scroller` as its `ref`. */
export function useVirtualRows(count: number, getHeight: (index: number) => number) {
  const scroller = useRef<HTMLDivElement>(null)
  const virtualizer = useVirtualizer({
    count,
    getScrollElement: () => scroller.current,
    estimateSize: getHeight,
    overscan: 4,
  })
  return { scroller, virtualizer }
}
