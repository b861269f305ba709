import type { ReactNode } from 'react'
import { cn } from '../../foundations/class-names.ts'
import { useDisabledContext } from '../../foundations/disabled-scope.tsx'
import { getSpotClasses, type SpotProps, type SpotSize } from '../../media/spot.tsx'

const textSizes: Record<SpotSize, string> = {
  32: 'body-3-semi-bold',
  40: 'body-2-semi-bold',
  48: 'body-1-semi-bold',
  56: 'heading-5-semi-bold',
  72: 'heading-3-semi-bold',
}

export type SpotNumberProps = Omit<SpotProps, 'icon'> & { value: ReactNode }

/** A number in a disc, such as that of a step. */
export function SpotNumber({
  value,
  size = 48,
  appearance = 'base',
  fill = 'transparent',
  disabled,
  className,
  ...attributes
}: SpotNumberProps) {
  const isDisabled = useDisabledContext({ consumerName: 'SpotNumber', mergeWith: { disabled } })
  return (
    <span
      className={cn(
        getSpotClasses({ size, appearance, fill, disabled: isDisabled }),
        'tabular-nums',
        textSizes[size],
        className,
      )}
      {...attributes}
    >
      {value}
    </span>
  )
}
