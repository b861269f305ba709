import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import type { Icon } from '../icons/create-icon.tsx'

const appearanceClasses = {
  base: 'bg-muted-transparent text-base',
  gray: 'bg-muted-transparent text-muted',
  accent: 'bg-accent text-on-accent',
  'accent-subtle': 'bg-active-subtle text-active',
  success: 'bg-success-transparent text-success',
  error: 'bg-error-transparent text-error',
  warning: 'bg-warning-transparent text-warning',
  white: 'bg-white text-black',
}
const sizes = {
  md: { classes: 'px-8 py-4 body-3', icon: 16 },
  sm: { classes: 'px-4 py-2 body-4', icon: 12 },
} as const

export type TagProps = Omit<ComponentPropsWithRef<'span'>, 'children'> & {
  label: string
  icon?: Icon
  size?: keyof typeof sizes
  appearance?: keyof typeof appearanceClasses
  disabled?: boolean
}

export function Tag({
  label,
  icon: Icon,
  size = 'md',
  appearance = 'accent',
  disabled,
  className,
  ...attributes
}: TagProps) {
  const isDisabled = useDisabledContext({ consumerName: 'Tag', mergeWith: { disabled } })
  return (
    <span
      className={cn(
        'inline-flex max-w-full items-center justify-center gap-4 truncate rounded-xs',
        sizes[size].classes,
        isDisabled ? 'bg-disabled text-disabled' : appearanceClasses[appearance],
        className,
      )}
      {...attributes}
    >
      {Icon && <Icon size={sizes[size].icon} disabled={isDisabled} />}
      <span className="truncate">{label}</span>
    </span>
  )
}
