import type { ComponentPropsWithRef } from 'react'
import { cn } from '../../foundations/class-names.ts'
import { DisabledProvider, useDisabledContext } from '../../foundations/disabled-scope.tsx'
import type { Icon } from '../../icons/create-icon.tsx'

const sizes = {
  16: { dot: 'size-16', corner: 'rounded-[5px]', icon: 12 },
  20: { dot: 'size-20', corner: 'rounded-[6px]', icon: 16 },
  24: { dot: 'size-24', corner: 'rounded-[8px]', icon: 16 },
  32: { dot: 'size-32', corner: 'rounded-[10px]', icon: 20 },
} as const

const appearances = {
  success: 'bg-success-strong',
  muted: 'bg-muted-strong',
  error: 'bg-error-strong',
}

const pins = {
  'top-start': '-top-[3px] -left-[3px]',
  'top-end': '-top-[3px] -right-[3px]',
  'bottom-start': '-bottom-[3px] -left-[3px]',
  'bottom-end': '-right-[3px] -bottom-[3px]',
}

/** The dot that suits an element, by the element's own size. */
export const DotIconSizes = {
  MediaImage: { 40: 16, 48: 20, 56: 24, 64: 24, 72: 32 },
  Spot: { 40: 16, 48: 20, 56: 24, 72: 32 },
} as const

export type DotIconProps = ComponentPropsWithRef<'div'> & {
  icon: Icon
  appearance: keyof typeof appearances
  pin?: keyof typeof pins
  size?: keyof typeof sizes
  shape?: 'circle' | 'square'
  disabled?: boolean
}

/** A small badge on a corner of its children. */
export function DotIcon({
  icon: Icon,
  appearance,
  pin = 'bottom-end',
  size = 20,
  shape = 'circle',
  disabled,
  className,
  children,
  ...attributes
}: DotIconProps) {
  const isDisabled = useDisabledContext({ consumerName: 'DotIcon', mergeWith: { disabled } })
  const { dot, corner, icon } = sizes[size]
  return (
    // It pales as a whole, so its parts must not do so again.
    <DisabledProvider value={{ disabled: false }}>
      <div
        className={cn('relative inline-block w-fit', isDisabled && 'opacity-30', className)}
        {...attributes}
      >
        <div className="inline-block align-top">{children}</div>
        <div
          className={cn(
            'absolute z-10 box-content flex items-center justify-center overflow-hidden border border-base-inverted text-on-interactive',
            dot,
            shape === 'circle' ? 'rounded-full' : corner,
            appearances[appearance],
            pins[pin],
          )}
        >
          <Icon size={icon} />
        </div>
      </div>
    </DisabledProvider>
  )
}
