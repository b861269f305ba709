import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import { NativeCheckbox, type NativeInputProps } from './native-checkbox.tsx'

const sizes = {
  sm: { wrapper: 'h-16 w-24', thumb: 'size-12', travel: 'translate-x-8' },
  md: { wrapper: 'h-24 w-40', thumb: 'size-20', travel: 'translate-x-16' },
}

export type SwitchProps = NativeInputProps & {
  selected?: boolean
  defaultSelected?: boolean
  onChange?(selected: boolean): void
  size?: keyof typeof sizes
}

export function Switch({
  selected,
  defaultSelected = false,
  onChange,
  size = 'md',
  disabled,
  className,
  ...attributes
}: SwitchProps) {
  const isDisabled = useDisabledContext({ consumerName: 'Switch', mergeWith: { disabled } })
  const { wrapper, thumb, travel } = sizes[size]
  return (
    <NativeCheckbox
      role="switch"
      checked={selected}
      defaultChecked={defaultSelected}
      onCheckedChange={onChange}
      disabled={isDisabled}
      className={cn(wrapper, className)}
      {...attributes}
      draw={state => (
        <span
          aria-hidden="true"
          {...state}
          className={cn(
            'flex size-full items-center rounded-full p-2 transition-colors duration-200 ease-in-out',
            'outline-offset-2 outline-focus peer-focus-visible:outline-2',
            state['data-state'] === 'checked'
              ? 'bg-active peer-hover:bg-active-hover peer-active:bg-active-pressed'
              : 'bg-muted-strong peer-hover:bg-muted-strong-hover peer-active:bg-muted-strong-pressed',
            'peer-disabled:bg-disabled-strong',
          )}
        >
          <span
            {...state}
            className={cn(
              'rounded-full bg-white transition-transform duration-200 ease-in-out data-disabled:bg-base',
              thumb,
              state['data-state'] === 'checked' && travel,
            )}
          />
        </span>
      )}
    />
  )
}
