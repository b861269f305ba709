import { memo, type ReactNode } from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Tag } from '#design/norva/media/tag.tsx'
import { Trend } from '#design/norva/media/trend.tsx'
import { RowButton, showsButtonFocus } from '#design/norva/tables/table-rows.tsx'
import { TruncatedTextWithTooltip } from '#renderer/screens/history/rows/truncated-text-with-tooltip.tsx'
import { MarketIcon } from '../../market-icon.tsx'
import { inWideWindow, marketGrid } from './market-grid.ts'
import { MarketRowActions } from './market-row-actions.tsx'
import { ROW_HEIGHT } from './use-market-list-virtualization.ts'
import { type MarketRowInput, useMarketRow } from './use-market-row.ts'

type Props = MarketRowInput & {
  /** Pixels from the top of the list. */
  start: number
}

export const MarketRow = memo(({ start, ...input }: Props) => {
  const row = useMarketRow(input)
  const { entry, isStarred } = input
  return (
    // biome-ignore lint/a11y/useSemanticElements lint/a11y/useFocusableInteractive lint/a11y/useKeyWithClickEvents: it has a place of its own; its button has the focus
    <div
      role="row"
      onClick={row.open}
      className={cn(
        marketGrid,
        'absolute inset-x-0 top-0 cursor-pointer rounded-md body-2 text-base tabular-nums transition-colors select-none',
        'hover:bg-surface-hover active:bg-surface-pressed',
        showsButtonFocus,
      )}
      style={{ height: ROW_HEIGHT, transform: `translateY(${start}px)` }}
    >
      <Cell className="flex items-center gap-12">
        <MarketIcon entry={entry} />
        <div className="min-w-0">
          <TruncatedTextWithTooltip as={RowButton} text={entry.name} className="body-2-semi-bold" />
          <div className="mt-2 flex items-center gap-4 body-3 text-muted">
            {entry.ticker.toUpperCase()}
            {entry.marketcapRank && (
              <Tag size="sm" appearance="gray" label={`#${entry.marketcapRank}`} />
            )}
          </div>
        </div>
      </Cell>
      <Cell className="truncate text-end">{row.price}</Cell>
      <Cell className={cn(inWideWindow, 'truncate text-end')}>{row.volume}</Cell>
      <Cell className={cn(inWideWindow, 'truncate text-end')}>{row.marketCap}</Cell>
      <Cell className="flex items-center justify-end">
        {row.change === undefined ? '-' : <Trend value={row.change} />}
      </Cell>
      <Cell>
        <MarketRowActions
          entry={entry}
          isStarred={isStarred}
          onFavouriteSelect={row.selectFavourite}
          onMenuOpenChange={row.onMenuOpenChange}
        />
      </Cell>
    </div>
  )
})

const Cell = ({ className, children }: { className?: string; children: ReactNode }) => (
  // biome-ignore lint/a11y/useSemanticElements: part of a grid of divs
  <div role="cell" className={cn('min-w-0', className)}>
    {children}
  </div>
)
