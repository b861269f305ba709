import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import type { Icon } from '../icons/create-icon.tsx'

const sizes = {
  32: { disc: 'spot-w-32 spot-h-32', icon: 12 },
  40: { disc: 'spot-w-40 spot-h-40', icon: 16 },
  48: { disc: 'spot-w-48 spot-h-48', icon: 20 },
  56: { disc: 'spot-w-56 spot-h-56', icon: 24 },
  72: { disc: 'spot-w-72 spot-h-72', icon: 40 },
} as const

/** Background of the disc and colour of the icon. */
const appearances = {
  base: { transparent: 'bg-muted-transparent text-base' },
  muted: { transparent: 'bg-muted-transparent text-muted' },
  success: { transparent: 'bg-success-transparent text-success' },
  warning: { transparent: 'bg-warning-transparent text-warning' },
  error: { transparent: 'bg-error-transparent text-error' },
}

export type SpotSize = keyof typeof sizes
export type SpotAppearance = keyof typeof appearances

export type SpotProps = Omit<ComponentPropsWithRef<'span'>, 'children'> & {
  icon: Icon
  size?: SpotSize
  appearance?: SpotAppearance
  fill?: 'transparent'
  disabled?: boolean
}

type SpotLook = Required<Pick<SpotProps, 'size' | 'appearance' | 'fill' | 'disabled'>>

/** The disc and the colour of what stands in it. */
export const getSpotClasses = ({ size, appearance, fill, disabled }: SpotLook): string =>
  cn(
    'inline-flex shrink-0 items-center justify-center rounded-full',
    sizes[size].disc,
    disabled ? 'bg-disabled text-disabled' : appearances[appearance][fill],
  )

/** An icon in a disc. */
export function Spot({
  icon: Icon,
  size = 48,
  appearance = 'base',
  fill = 'transparent',
  disabled,
  className,
  ...attributes
}: SpotProps) {
  const isDisabled = useDisabledContext({ consumerName: 'Spot', mergeWith: { disabled } })
  return (
    <span
      className={cn(getSpotClasses({ size, appearance, fill, disabled: isDisabled }), className)}
      {...attributes}
    >
      <Icon size={sizes[size].icon} disabled={isDisabled} />
    </span>
  )
}
