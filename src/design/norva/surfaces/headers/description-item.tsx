import type { ComponentPropsWithRef } from 'react'
import { cn } from '../../foundations/class-names.ts'
import { createSafeContext } from '../../foundations/safe-context.tsx'

type Size = 'md' | 'sm'
/** The side that keeps its width. */
type Priority = 'start' | 'end'

const [SizeProvider, useSize] = createSafeContext<{ size: Size }>('DescriptionItemSize', {
  size: 'md',
})
const [PriorityProvider, usePriority] = createSafeContext<{ priority: Priority | undefined }>(
  'DescriptionItemPriority',
  { priority: undefined },
)

export type DescriptionItemProps = ComponentPropsWithRef<'div'> & {
  size?: Size
  priority?: Priority
}

/** A label and its value in a list of details. */
export const DescriptionItem = ({
  size = 'md',
  priority = 'end',
  className,
  ...attributes
}: DescriptionItemProps) => (
  <SizeProvider value={{ size }}>
    <PriorityProvider value={{ priority }}>
      <div
        className={cn('flex w-full items-start gap-12 overflow-hidden', className)}
        {...attributes}
      />
    </PriorityProvider>
  </SizeProvider>
)

export function DescriptionItemLeading({ className, ...attributes }: ComponentPropsWithRef<'div'>) {
  const { priority } = usePriority({
    consumerName: 'DescriptionItemLeading',
    contextRequired: false,
  })
  return (
    <div
      className={cn(
        'flex grow items-center gap-4',
        priority === 'end' ? 'min-w-0 shrink' : 'shrink-0',
        className,
      )}
      {...attributes}
    />
  )
}

export function DescriptionItemTrailing({
  className,
  ...attributes
}: ComponentPropsWithRef<'div'>) {
  const { priority } = usePriority({
    consumerName: 'DescriptionItemTrailing',
    contextRequired: false,
  })
  return (
    <div
      className={cn(
        'flex max-w-4/5 items-center gap-4',
        priority === 'start' ? 'min-w-0 shrink' : 'shrink-0',
        className,
      )}
      {...attributes}
    />
  )
}

const labelSizes = { md: 'body-2', sm: 'body-3' }
const valueSizes = { md: 'body-2-semi-bold', sm: 'body-3-semi-bold' }

export function DescriptionItemLabel({ className, ...attributes }: ComponentPropsWithRef<'div'>) {
  const { size = 'md' } = useSize({ consumerName: 'DescriptionItemLabel', contextRequired: false })
  return (
    <div
      className={cn(
        'line-clamp-2 min-w-0 text-ellipsis wrap-break-word text-muted',
        labelSizes[size],
        className,
      )}
      {...attributes}
    />
  )
}

export function DescriptionItemValue({ className, ...attributes }: ComponentPropsWithRef<'div'>) {
  const { size = 'md' } = useSize({ consumerName: 'DescriptionItemValue', contextRequired: false })
  return (
    <div
      className={cn('min-w-0 truncate text-base', valueSizes[size], className)}
      {...attributes}
    />
  )
}
