import { SkeletonBar } from '#design/older/text-pieces/placeholders.tsx'

/** Stands for a figure that is unknown or says nothing. */
export const PlaceholderDash = () => <SkeletonBar width={16} height={2} />
