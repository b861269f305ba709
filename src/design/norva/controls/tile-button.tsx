import { Slot, Slottable } from '@radix-ui/react-slot'
import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import type { Icon } from '../icons/create-icon.tsx'
import { guardClick } from './guard-click.ts'

const colors = { gray: 'text-base', red: 'text-error' }

export type TileButtonProps = ComponentPropsWithRef<'button'> & {
  icon?: Icon
  appearance?: keyof typeof colors
  isFull?: boolean
  /** Draws the one child element, such as a link, in place of a button. */
  asChild?: boolean
}

/** An icon above a short label. */
export function TileButton({
  icon: Icon,
  appearance = 'gray',
  isFull = false,
  asChild = false,
  disabled,
  onClick,
  className,
  children,
  ...attributes
}: TileButtonProps) {
  const isDisabled = useDisabledContext({ consumerName: 'TileButton', mergeWith: { disabled } })
  const Element = asChild ? Slot : 'button'
  return (
    <Element
      {...(!asChild && { type: 'button' })}
      disabled={isDisabled}
      data-disabled={isDisabled ? '' : undefined}
      onClick={guardClick(isDisabled, onClick)}
      className={cn(
        'inline-flex flex-col items-center justify-center gap-8 rounded-md bg-surface p-12 body-2-semi-bold transition-colors',
        'outline-offset-2 outline-focus focus-visible:outline-2',
        isFull && 'w-full',
        isDisabled
          ? 'cursor-not-allowed bg-disabled text-disabled'
          : ['cursor-pointer hover:bg-surface-hover active:bg-surface-pressed', colors[appearance]],
        className,
      )}
      {...attributes}
    >
      {Icon && <Icon size={20} disabled={isDisabled} />}
      {asChild ? (
        <Slottable>{children}</Slottable>
      ) : (
        <span className="line-clamp-2 text-center">{children}</span>
      )}
    </Element>
  )
}
