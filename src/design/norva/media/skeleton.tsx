import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'

export type SkeletonProps = Omit<ComponentPropsWithRef<'span'>, 'children'> & {
  /** A whole list row in place of one block. */
  component?: 'list-item'
}

const block = 'block animate-pulse rounded-sm bg-muted'

/** Holds the place of what is still loading; the size of a block comes with `className`. */
export const Skeleton = ({ component, className, ...attributes }: SkeletonProps) =>
  component === 'list-item' ? (
    <span
      aria-hidden="true"
      className={cn('flex w-full items-center gap-12 p-8', className)}
      {...attributes}
    >
      <span className={cn(block, 'size-48 shrink-0 rounded-full')} />
      <span className="flex grow flex-col gap-8">
        <span className={cn(block, 'h-12 w-176')} />
        <span className={cn(block, 'h-12 w-112')} />
      </span>
    </span>
  ) : (
    <span aria-hidden="true" className={cn(block, className)} {...attributes} />
  )
