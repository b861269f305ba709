import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import { Check } from '../icons/icon-set.tsx'
import { NativeCheckbox, type NativeInputProps } from './native-checkbox.tsx'

export type CheckboxProps = NativeInputProps & {
  checked?: boolean
  defaultChecked?: boolean
  onCheckedChange?(checked: boolean): void
}

export function Checkbox({
  checked,
  defaultChecked = false,
  onCheckedChange,
  disabled,
  className,
  ...attributes
}: CheckboxProps) {
  const isDisabled = useDisabledContext({ consumerName: 'Checkbox', mergeWith: { disabled } })
  return (
    <NativeCheckbox
      checked={checked}
      defaultChecked={defaultChecked}
      onCheckedChange={onCheckedChange}
      disabled={isDisabled}
      className={cn('size-20', className)}
      {...attributes}
      draw={state => (
        <span
          aria-hidden="true"
          {...state}
          className={cn(
            'flex size-full items-center justify-center rounded-xs transition-colors',
            'outline-offset-2 outline-focus peer-focus-visible:outline-2',
            state['data-state'] === 'checked'
              ? 'bg-active text-on-accent peer-hover:bg-active-hover peer-active:bg-active-pressed peer-disabled:bg-disabled peer-disabled:text-disabled'
              : 'border border-muted bg-base peer-hover:bg-base-hover peer-active:bg-base-pressed peer-disabled:border-disabled peer-disabled:bg-base',
          )}
        >
          {state['data-state'] === 'checked' && <Check size={16} />}
        </span>
      )}
    />
  )
}
