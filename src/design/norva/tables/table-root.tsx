import { type ComponentPropsWithRef, useImperativeHandle, useRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useHorizontalOverflowTracker } from './horizontal-overflow-tracker.ts'
import { useScrollBottomTrigger } from './scroll-bottom-trigger.ts'
import { type TableSettings, TableSettingsProvider } from './table-settings.ts'

const backgrounds = { 'no-background': 'bg-canvas', plain: 'bg-surface' }

export type TableRootProps = ComponentPropsWithRef<'div'> &
  Partial<TableSettings> & {
    /** Called near the end of a table that scrolls downwards, to load more rows. */
    onScrollBottom?: (() => void) | undefined
  }

/** The place in which a `Table` scrolls. */
export function TableRoot({
  appearance = 'no-background',
  horizontalLayout,
  loading = false,
  onScroll,
  onScrollBottom,
  tabIndex,
  role,
  className,
  children,
  ref,
  ...attributes
}: TableRootProps) {
  const root = useRef<HTMLDivElement>(null)
  useImperativeHandle(ref, () => root.current as HTMLDivElement)
  const { canScrollLeft, canScrollRight } = useHorizontalOverflowTracker(root)
  const isOverflowing = canScrollLeft || canScrollRight
  const isNamed = Boolean(attributes['aria-label'] || attributes['aria-labelledby'])
  const watchBottom = useScrollBottomTrigger({ onScrollBottom, loading })

  return (
    <div
      ref={root}
      // The keyboard scrolls what has the focus.
      tabIndex={tabIndex ?? (isOverflowing ? 0 : undefined)}
      role={role ?? (isOverflowing && isNamed ? 'region' : undefined)}
      onScroll={event => {
        onScroll?.(event)
        watchBottom?.(event)
      }}
      className={cn(
        'relative w-full max-w-full scroll-pt-40 border-collapse overflow-x-auto rounded-lg',
        'outline-focus focus-visible:outline-2',
        backgrounds[appearance],
        isOverflowing ? 'scrollbar-custom overscroll-x-contain' : 'scrollbar-none',
        className,
      )}
      {...attributes}
    >
      <TableSettingsProvider value={{ appearance, loading, horizontalLayout }}>
        {children}
      </TableSettingsProvider>
    </div>
  )
}
