import { cn } from '#design/norva/foundations/class-names.ts'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import type { SearchRowDensity } from './search-result-row.tsx'

type Props = { count: number; className?: string; density?: SearchRowDensity }

export const SearchSkeletonList = ({ count, className, density = 'compact' }: Props) => (
  <div className={cn('flex flex-col', className)}>
    {Array.from({ length: count }, (_, index) =>
      density === 'default' ? (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows are all alike
        <Skeleton key={index} component="list-item" />
      ) : (
        // biome-ignore lint/suspicious/noArrayIndexKey: as above
        <div key={index} className="flex h-40 items-center gap-8 px-8">
          <Skeleton className="size-24 rounded-full" />
          <Skeleton className="h-12 w-176" />
        </div>
      ),
    )}
  </div>
)
