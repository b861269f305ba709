import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'

const sizeClasses = { sm: 'size-6', md: 'size-8', lg: 'size-10', xl: 'size-12' }
const appearanceClasses = { base: 'bg-interactive', red: 'bg-error-strong' }

export type DotIndicatorProps = ComponentPropsWithRef<'span'> & {
  size?: keyof typeof sizeClasses
  appearance?: keyof typeof appearanceClasses
  disabled?: boolean
}

/** A status dot, alone or on the corner of its children. */
export function DotIndicator({
  size = 'md',
  appearance = 'base',
  disabled,
  children,
  'aria-label': label,
  className,
  ...attributes
}: DotIndicatorProps) {
  const isDisabled = useDisabledContext({ consumerName: 'DotIndicator', mergeWith: { disabled } })
  return (
    <span className={cn('relative inline-flex w-fit', className)} {...attributes}>
      {children}
      <span
        {...(label ? { role: 'img', 'aria-label': label } : { 'aria-hidden': true })}
        className={cn(
          'pointer-events-none rounded-full',
          sizeClasses[size],
          isDisabled ? 'bg-disabled' : appearanceClasses[appearance],
          children && 'absolute top-0 right-0 z-1',
        )}
      />
    </span>
  )
}
