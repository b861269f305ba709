import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { LongWait } from '#renderer/shell/loading/long-wait.tsx'

/** Stands below the card until its issuer answers. */
export const CardLoading = () => (
  <div aria-busy="true" className="flex flex-col gap-16">
    <Skeleton className="h-24 w-256" />
    <Skeleton className="h-48 w-full" />
    <Skeleton className="h-48 w-full" />
    <LongWait />
  </div>
)
