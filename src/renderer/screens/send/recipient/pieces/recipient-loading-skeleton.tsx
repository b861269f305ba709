import { Skeleton } from '#design/norva/media/skeleton.tsx'

/** In the shape of the card that will take its place. */
export const RecipientLoadingSkeleton = () => (
  <div
    data-testid="send-recipient-loading"
    className="flex w-full flex-col gap-12 rounded-md bg-surface p-12"
  >
    <div className="flex items-center gap-12">
      <Skeleton className="size-40 rounded-full" />
      <div className="flex flex-col gap-8">
        <Skeleton className="h-12 w-176" />
        <Skeleton className="h-12 w-112" />
      </div>
    </div>
    <div className="flex gap-8">
      <Skeleton className="h-40 grow rounded-full" />
      <Skeleton className="h-40 grow rounded-full" />
    </div>
  </div>
)
