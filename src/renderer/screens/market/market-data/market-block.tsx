import type { ReactNode } from 'react'
import { Skeleton } from '#design/norva/media/skeleton.tsx'

/** A titled list of figures. */
export const MarketBlock = ({ title, children }: { title: ReactNode; children: ReactNode }) => (
  <section className="flex min-w-0 flex-col gap-12">
    <h2 className="flex items-center gap-4 heading-4-semi-bold text-base">{title}</h2>
    <div className="flex grow flex-col rounded-lg bg-surface px-16 py-8">{children}</div>
  </section>
)

export const MarketBlockSkeleton = ({ rowCount }: { rowCount: number }) => (
  <div className="flex min-w-0 flex-col gap-12" aria-busy="true">
    <Skeleton className="h-24 w-144" />
    <div className="flex flex-col gap-20 rounded-lg bg-surface px-16 py-20">
      {Array.from({ length: rowCount }, (_, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows are all alike
        <Skeleton key={index} className="h-16 w-full" />
      ))}
    </div>
  </div>
)
