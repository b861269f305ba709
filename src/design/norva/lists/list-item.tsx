import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { DisabledProvider, useDisabledContext } from '../foundations/disabled-scope.tsx'
import { rowButtonProps } from './row-button.ts'

const densities = {
  expanded: 'min-h-64 gap-12 py-8',
  compact: 'min-h-40 gap-8 py-4',
}

export type ListItemProps = ComponentPropsWithRef<'div'> & {
  density?: keyof typeof densities
  /** Marks the chosen one of several rows. */
  selected?: boolean
  disabled?: boolean
}

/**
 * A row of `ListItemLeading`, `ListItemContent` and `ListItemTrailing`. With `onClick`, or as the
 * trigger of a menu, it acts as one button.
 */
export function ListItem({
  density = 'expanded',
  selected,
  disabled,
  className,
  children,
  ...attributes
}: ListItemProps) {
  const isDisabled = useDisabledContext({ consumerName: 'ListItem', mergeWith: { disabled } })
  const row = rowButtonProps(attributes, { isDisabled, isSelected: selected })
  return (
    <div
      data-slot="list-item"
      className={cn(
        'flex w-full items-center rounded-md px-8 text-start transition-colors',
        densities[density],
        selected && 'bg-muted-transparent',
        row.tabIndex !== undefined && [
          // Inside the row: a list that scrolls would cut it off.
          'cursor-pointer select-none -outline-offset-2 outline-focus focus-visible:outline-2',
          selected
            ? 'hover:bg-muted-transparent-hover active:bg-muted-transparent-pressed'
            : 'hover:bg-base-transparent-hover active:bg-base-transparent-pressed',
        ],
        className,
      )}
      {...row}
    >
      <DisabledProvider value={{ disabled: isDisabled }}>{children}</DisabledProvider>
    </div>
  )
}
