import type { ComponentPropsWithRef, CSSProperties, ReactNode, Ref } from 'react'
import { cn } from '../../foundations/class-names.ts'
import { DisabledProvider, useDisabledContext } from '../../foundations/disabled-scope.tsx'
import { createPart } from '../create-part.ts'

const appearances = {
  'no-background': {
    rest: 'bg-base-transparent',
    active: 'hover:bg-base-transparent-hover active:bg-base-transparent-pressed',
  },
  card: { rest: 'bg-surface', active: 'hover:bg-surface-hover active:bg-surface-pressed' },
}

export type TileProps = Omit<ComponentPropsWithRef<'button'>, 'ref'> & {
  appearance?: keyof typeof appearances
  /** Stands below the button and is no part of it. */
  secondaryAction?: ReactNode
  centered?: boolean
  // Of the whole, not of the button.
  className?: string
  style?: CSSProperties
  ref?: Ref<HTMLDivElement>
}

/** A button of an icon above a title. */
export function Tile({
  appearance = 'no-background',
  secondaryAction,
  centered = false,
  disabled,
  className,
  style,
  ref,
  ...attributes
}: TileProps) {
  const isDisabled = useDisabledContext({ consumerName: 'Tile', mergeWith: { disabled } })
  const { rest, active } = appearances[appearance]
  return (
    <DisabledProvider value={{ disabled: isDisabled }}>
      <div
        ref={ref}
        style={style}
        className={cn(
          'relative flex flex-col items-center rounded-md text-base transition-colors',
          className,
        )}
      >
        <button
          type="button"
          disabled={isDisabled}
          className={cn(
            'flex w-full grow flex-col items-center gap-8 rounded-md px-8 py-12 transition-colors',
            'outline-focus focus-visible:outline-2',
            rest,
            isDisabled ? 'cursor-default' : ['cursor-pointer', active],
            centered && 'h-full justify-center',
          )}
          {...attributes}
        />
        {secondaryAction}
      </div>
    </DisabledProvider>
  )
}

export const TileContent = createPart('div', 'flex w-full flex-col items-center text-center')

export function TileTitle({ className, ...attributes }: ComponentPropsWithRef<'div'>) {
  const isDisabled = useDisabledContext({ consumerName: 'TileTitle', contextRequired: true })
  return (
    <div
      className={cn('w-full truncate body-2-semi-bold', isDisabled && 'text-disabled', className)}
      {...attributes}
    />
  )
}
