import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import type { Icon } from '../icons/create-icon.tsx'
import { LoadingSpinner } from '../media/loading-spinner.tsx'
import { type ButtonAppearance, buttonClasses } from './button-classes.ts'
import { guardClick } from './guard-click.ts'

const sizes = {
  xs: { classes: 'p-8 body-3-semi-bold', icon: 16 },
  sm: { classes: 'p-10 body-2-semi-bold', icon: 20 },
  md: { classes: 'p-14 body-1-semi-bold', icon: 20 },
  lg: { classes: 'p-16 body-1-semi-bold', icon: 24 },
} as const

export type BaseButtonProps = ComponentPropsWithRef<'button'> & {
  appearance?: ButtonAppearance
  size?: keyof typeof sizes
  /** Stands before the label. */
  icon?: Icon
  /** Shows a spinner; clicks do nothing. */
  loading?: boolean
  isFull?: boolean
}

export function BaseButton({
  appearance = 'base',
  size = 'md',
  icon: Icon,
  loading = false,
  disabled,
  isFull = false,
  onClick,
  className,
  children,
  ...attributes
}: BaseButtonProps) {
  const isDisabled = useDisabledContext({ consumerName: 'BaseButton', mergeWith: { disabled } })
  const iconSize = sizes[size].icon
  return (
    <button
      type="button"
      disabled={isDisabled}
      // A loading button keeps the focus, which a disabled one would lose.
      aria-disabled={loading || undefined}
      aria-busy={loading || undefined}
      onClick={guardClick(loading, onClick)}
      className={cn(
        buttonClasses({ appearance, disabled: isDisabled, loading }),
        'relative gap-8',
        sizes[size].classes,
        isFull && 'w-full',
        className,
      )}
      {...attributes}
    >
      {Icon && <Icon size={iconSize} className={cn(loading && 'opacity-0')} />}
      {children && <span className={cn('truncate', loading && 'opacity-0')}>{children}</span>}
      {loading && (
        <LoadingSpinner aria-hidden="true" size={iconSize} className="absolute text-current" />
      )}
    </button>
  )
}
