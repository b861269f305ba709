import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { DisabledProvider, useDisabledContext } from '../foundations/disabled-scope.tsx'
import { createPart } from '../surfaces/create-part.ts'
import { rowButtonProps } from './row-button.ts'

export type KitCardProps = ComponentPropsWithRef<'div'> & {
  /** An "info" card only tells something: it takes no clicks. */
  type?: 'interactive' | 'info'
  /** Outlines the chosen one of several cards. */
  selected?: boolean
  disabled?: boolean
}

/** A surface that holds a `KitCardHeader` and, below it, whatever else belongs to it. */
export function KitCard({
  type = 'interactive',
  selected,
  disabled,
  onClick,
  className,
  children,
  ...attributes
}: KitCardProps) {
  const isDisabled = useDisabledContext({ consumerName: 'KitCard', mergeWith: { disabled } })
  const own = { ...attributes, onClick: type === 'interactive' ? onClick : undefined }
  const card = rowButtonProps(own, { isDisabled, isSelected: selected })
  return (
    <div
      data-slot="card"
      className={cn(
        'flex w-full flex-col gap-12 rounded-md bg-surface p-12 text-start text-base transition-colors',
        selected && 'ring-2 ring-active ring-inset',
        card.tabIndex !== undefined &&
          'cursor-pointer outline-offset-2 outline-focus select-none hover:bg-surface-hover focus-visible:outline-2 active:bg-surface-pressed',
        className,
      )}
      {...card}
    >
      <DisabledProvider value={{ disabled: isDisabled }}>{children}</DisabledProvider>
    </div>
  )
}

/** The row at the top of a card; it takes the same parts as a list item. */
export const KitCardHeader = createPart(
  'div',
  'flex w-full min-w-0 items-center gap-12',
  'card-header',
)
