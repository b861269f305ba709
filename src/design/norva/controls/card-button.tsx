import type { ComponentPropsWithRef, ReactNode } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import type { Icon } from '../icons/create-icon.tsx'
import { ChevronRight } from '../icons/icon-set.tsx'

const appearances = {
  base: {
    shape: 'outline-focus focus-visible:outline-2',
    enabled: 'bg-surface text-base hover:bg-surface-hover active:bg-surface-pressed',
    disabled: 'bg-disabled',
  },
  outline: {
    shape: 'outline-1 outline-dashed ring-focus focus-visible:ring-2 focus-visible:outline-none',
    enabled:
      'bg-base-transparent text-base outline-muted-subtle hover:bg-base-transparent-hover hover:outline-muted-subtle-hover active:bg-base-transparent-pressed active:outline-muted-subtle-pressed',
    disabled: 'bg-base-transparent outline-disabled',
  },
}

export type CardButtonProps = Omit<ComponentPropsWithRef<'button'>, 'title' | 'children'> & {
  title: ReactNode
  description?: string
  icon?: Icon
  appearance?: keyof typeof appearances
  hideChevron?: boolean
}

/** A full-width choice: a title, what it means, and a chevron that leads on. */
export function CardButton({
  title,
  description,
  icon: Icon,
  appearance = 'base',
  hideChevron = false,
  disabled,
  className,
  ...attributes
}: CardButtonProps) {
  const isDisabled = useDisabledContext({ consumerName: 'CardButton', mergeWith: { disabled } })
  const { shape, enabled, disabled: disabledClasses } = appearances[appearance]
  return (
    <button
      type="button"
      disabled={isDisabled}
      className={cn(
        'flex h-fit w-full items-center gap-12 rounded-sm p-12 transition-colors',
        shape,
        isDisabled
          ? ['cursor-default text-disabled', disabledClasses]
          : ['cursor-pointer', enabled],
        className,
      )}
      {...attributes}
    >
      {Icon && <Icon size={24} disabled={isDisabled} />}
      <span className="flex min-w-0 grow flex-col gap-4 text-start">
        <span className="truncate body-2-semi-bold">{title}</span>
        {description && (
          <span className={cn('line-clamp-2 body-3 text-muted', isDisabled && 'text-disabled')}>
            {description}
          </span>
        )}
      </span>
      {!hideChevron && <ChevronRight size={24} className="text-muted" disabled={isDisabled} />}
    </button>
  )
}
