import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'

export type SeparatorProps = ComponentPropsWithRef<'div'> & {
  orientation?: 'horizontal' | 'vertical'
}

export function Separator({
  orientation = 'horizontal',
  className,
  ...attributes
}: SeparatorProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a rule element cannot stand upright
    <div
      role="separator"
      aria-orientation={orientation}
      className={cn(
        'border-muted-subtle',
        orientation === 'horizontal' ? 'w-full border-t' : 'h-full border-l',
        className,
      )}
      {...attributes}
    />
  )
}
