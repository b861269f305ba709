import { defaultRangeExtractor, type Range, useVirtualizer } from '@tanstack/react-virtual'
import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { scrollSmoothly } from './scroll-smoothly.ts'

export type VirtualListProps<Item> = {
  items: readonly Item[]
  renderItem(item: Item): ReactNode
  /** Where the items change while people use them: a row that stays then keeps the focus. */
  getItemKey?: ((item: Item) => string) | undefined
  /** In pixels, until a row has been measured. */
  itemHeight: number
  getItemHeight?: ((item: Item) => number | undefined) | undefined
  /** Pixels between two rows. */
  gap?: number | undefined
  /** Rows that are drawn beyond each edge. */
  overscan?: number | undefined
  /** How many rows before the last one the next page is asked for. */
  threshold?: number | undefined
  hasNextPage?: boolean | undefined
  isLoading?: boolean | undefined
  onVisibleItemsScrollEnd?: (() => void) | undefined
  LoadingComponent?: ReactNode
  bottomComponent?: ReactNode
  /** The list moves to its top when this becomes true. */
  scrollToTop?: boolean | undefined
  className?: string | undefined
}

/** A long list that fills its parent and draws only the rows in sight. */
export function VirtualList<Item>(props: VirtualListProps<Item>) {
  const { items, renderItem, getItemKey, itemHeight, getItemHeight, gap, overscan = 5 } = props
  const { hasNextPage = false, isLoading = false, scrollToTop = false } = props
  const { LoadingComponent = <LoadingRow />, bottomComponent, className } = props
  const scroller = useRef<HTMLDivElement>(null)

  const virtualizer = useVirtualizer({
    count: items.length + (hasNextPage ? 1 : 0),
    getScrollElement: () => scroller.current,
    estimateSize: index =>
      (index < items.length && getItemHeight?.(items[index] as Item)) || itemHeight,
    scrollToFn: scrollSmoothly,
    overscan,
    rangeExtractor: withFirstRow,
    ...(gap !== undefined && { gap }),
    ...(getItemKey && {
      getItemKey: index => (index < items.length ? getItemKey(items[index] as Item) : index),
    }),
  })
  const rows = virtualizer.getVirtualItems()

  useNextPage(props, rows.at(-1)?.index ?? -1)
  useEffect(() => {
    if (scrollToTop) virtualizer.scrollToOffset(0, { behavior: 'smooth' })
  }, [scrollToTop, virtualizer])

  return (
    <div ref={scroller} className={cn('scrollbar-none h-full overflow-y-auto', className)}>
      <div className="relative" style={{ height: virtualizer.getTotalSize() }}>
        {rows.map(({ key, index, start }) => (
          <div
            key={key}
            data-index={index}
            ref={virtualizer.measureElement}
            className="absolute inset-x-0 top-0"
            style={{ transform: `translateY(${start}px)` }}
          >
            {index < items.length ? renderItem(items[index] as Item) : LoadingComponent}
          </div>
        ))}
      </div>
      {bottomComponent}
      {isLoading && !hasNextPage && LoadingComponent}
    </div>
  )
}

/** It is the way in for the keyboard, wherever the list was left. */
const withFirstRow = (range: Range) => [...new Set([0, ...defaultRangeExtractor(range)])]

const LoadingRow = () => (
  <div className="flex items-center justify-center" style={{ height: 76 }}>
    <LoadingSpinner size={24} />
  </div>
)

/** Asks for more as the last rows come in sight; after a failure not before the user scrolls on. */
function useNextPage<Item>(props: VirtualListProps<Item>, lastDrawn: number): void {
  const { items, threshold = 5, hasNextPage, isLoading } = props
  const askedAt = useRef('')
  const isNearEnd = lastDrawn >= items.length - 1 - threshold
  const position = `${lastDrawn} of ${items.length}`
  const ask = useEffectEvent(() => props.onVisibleItemsScrollEnd?.())

  useEffect(() => {
    if (!isNearEnd || !hasNextPage || isLoading || askedAt.current === position) return
    askedAt.current = position
    ask()
  }, [isNearEnd, hasNextPage, isLoading, position])
}
