import { cn } from '#design/norva/foundations/class-names.ts'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { inWideWindow, marketGrid } from './market-grid.ts'
import { ROW_HEIGHT } from './use-market-list-virtualization.ts'

const rows = Array.from({ length: 10 }, (_, index) => index)
const figures = [['price'], ['volume', inWideWindow], ['marketCap', inWideWindow], ['change']]

export const MarketTableSkeleton = () => (
  <div aria-busy="true">
    {rows.map(row => (
      <div key={row} className={marketGrid} style={{ height: ROW_HEIGHT }}>
        <div className="flex items-center gap-12">
          <Skeleton className="size-32 rounded-full" />
          <div className="flex flex-col gap-8">
            <Skeleton className="h-12 w-96" />
            <Skeleton className="h-10 w-48" />
          </div>
        </div>
        {figures.map(([figure, place]) => (
          <Skeleton key={figure} className={cn('h-12 w-64 justify-self-end', place)} />
        ))}
      </div>
    ))}
  </div>
)
