import type { ReactNode, SVGProps } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'

const sizeClasses = {
  12: 'icon-w-12 icon-h-12 icon-stroke-12',
  16: 'icon-w-16 icon-h-16 icon-stroke-16',
  20: 'icon-w-20 icon-h-20 icon-stroke-20',
  24: 'icon-w-24 icon-h-24 icon-stroke-24',
  32: 'icon-w-32 icon-h-32 icon-stroke-32',
  40: 'icon-w-40 icon-h-40 icon-stroke-40',
  48: 'icon-w-48 icon-h-48 icon-stroke-48',
  56: 'icon-w-56 icon-h-56 icon-stroke-56',
}

export type IconSize = keyof typeof sizeClasses

export type IconProps = Omit<SVGProps<SVGSVGElement>, 'children'> & {
  size?: IconSize
  disabled?: boolean
}

export type Icon = { (props: IconProps): ReactNode; displayName?: string }

/** Parts take `currentColor` as stroke or fill, and their line width from the icon's size. */
export type IconDrawing = { viewBox?: string; elements: ReactNode }

export function createIcon(name: string, { viewBox = '0 0 16 16', elements }: IconDrawing): Icon {
  // biome-ignore lint/correctness/noComponentHookFactories: called once for each icon, on loading
  const Icon: Icon = ({ size = 24, className, disabled, ...attributes }) => {
    const isDisabled = useDisabledContext({ consumerName: name, mergeWith: { disabled } })
    return (
      <svg
        fill="none"
        aria-hidden="true"
        viewBox={viewBox}
        className={cn(
          'inline-block shrink-0',
          sizeClasses[size],
          className,
          isDisabled && 'text-disabled',
        )}
        {...attributes}
      >
        {elements}
      </svg>
    )
  }
  Icon.displayName = name
  return Icon
}
