import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import type { Icon, IconSize } from '../icons/create-icon.tsx'

const appearances = {
  muted: 'text-muted hover:text-muted-hover active:text-muted-pressed',
  white: 'text-white hover:text-white-hover active:text-white-pressed',
  base: 'text-base hover:text-base-hover active:text-base-pressed',
}

const backgrounds = {
  filled: { enabled: '', disabled: '' },
  stroked: {
    enabled:
      'bg-base-transparent hover:bg-base-transparent-hover active:bg-base-transparent-pressed',
    disabled: 'bg-disabled',
  },
}

export type InteractiveIconProps = Omit<ComponentPropsWithRef<'button'>, 'children'> & {
  icon: Icon
  iconType?: keyof typeof backgrounds
  size?: IconSize
  appearance?: keyof typeof appearances
}

/** An icon that can be pressed and takes no more room than its drawing. */
export function InteractiveIcon({
  icon: Icon,
  iconType = 'filled',
  size = 24,
  appearance = 'muted',
  disabled,
  className,
  ...attributes
}: InteractiveIconProps) {
  const isDisabled = useDisabledContext({
    consumerName: 'InteractiveIcon',
    mergeWith: { disabled },
  })
  return (
    <button
      type="button"
      disabled={isDisabled}
      className={cn(
        'inline-flex size-fit shrink-0 items-center justify-center rounded-full transition-colors',
        'outline-offset-2 outline-focus focus-visible:outline-2',
        isDisabled
          ? ['cursor-default text-disabled', backgrounds[iconType].disabled]
          : ['cursor-pointer', appearances[appearance], backgrounds[iconType].enabled],
        className,
      )}
      {...attributes}
    >
      <Icon size={size} />
    </button>
  )
}
