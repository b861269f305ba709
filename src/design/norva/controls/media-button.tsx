import { Slot, Slottable } from '@radix-ui/react-slot'
import type { ComponentPropsWithRef, ReactNode } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import { ChevronDown } from '../icons/icon-set.tsx'
import { type ButtonAppearance, buttonClasses } from './button-classes.ts'
import { guardClick } from './guard-click.ts'

type Shape = 'flat' | 'rounded' | 'none'
type Padding = { withChevron: string; plain: string }

const paddings: Record<'sm' | 'md', Record<Shape, Padding>> = {
  md: {
    flat: { withChevron: 'py-14 pr-12 pl-16', plain: 'px-16 py-12' },
    none: { withChevron: 'py-14 pr-12 pl-16', plain: 'px-16 py-14' },
    rounded: { withChevron: 'py-8 pr-12 pl-8', plain: 'py-8 pr-16 pl-8' },
  },
  sm: {
    flat: { withChevron: 'py-10 pr-8 pl-12', plain: 'px-12 py-10' },
    none: { withChevron: 'py-10 pr-8 pl-12', plain: 'px-12 py-10' },
    rounded: { withChevron: 'p-8', plain: 'py-8 pr-10 pl-8' },
  },
}

export type MediaButtonProps = ComponentPropsWithRef<'button'> & {
  appearance?: ButtonAppearance
  size?: keyof typeof paddings
  /** An avatar or a coin before the label. */
  leadingContent?: ReactNode
  leadingContentShape?: Shape
  hideChevron?: boolean
  /** Draws the one child element, such as a link, in place of a button. */
  asChild?: boolean
}

/** Shows what is chosen and opens the choice. */
export function MediaButton({
  appearance = 'gray',
  size = 'md',
  leadingContent,
  leadingContentShape = 'flat',
  hideChevron = false,
  asChild = false,
  disabled,
  onClick,
  className,
  children,
  ...attributes
}: MediaButtonProps) {
  const isDisabled = useDisabledContext({ consumerName: 'MediaButton', mergeWith: { disabled } })
  const Element = asChild ? Slot : 'button'
  const padding = paddings[size][leadingContent ? leadingContentShape : 'none']
  return (
    <Element
      {...(!asChild && { type: 'button' })}
      disabled={isDisabled}
      onClick={guardClick(isDisabled, onClick)}
      className={cn(
        buttonClasses({ appearance, disabled: isDisabled }),
        'gap-8 body-2-semi-bold',
        hideChevron ? padding.plain : padding.withChevron,
        className,
      )}
      {...attributes}
    >
      {leadingContent && <span className="flex shrink-0">{leadingContent}</span>}
      <Slottable child={children}>
        {label => (
          <span className="flex min-w-0 items-center gap-2">
            <span className="truncate text-start">{label}</span>
            {!hideChevron && <ChevronDown size={20} disabled={isDisabled} />}
          </span>
        )}
      </Slottable>
    </Element>
  )
}
