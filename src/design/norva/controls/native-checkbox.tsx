import { type ComponentPropsWithRef, type ReactNode, useRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useControllableState } from '../foundations/use-controllable-state.ts'
import { useFormReset } from '../foundations/use-form-reset.ts'

export type NativeInputProps = Omit<
  ComponentPropsWithRef<'input'>,
  'type' | 'checked' | 'defaultChecked' | 'onChange' | 'size'
>

export type ToggleState = {
  'data-state': 'checked' | 'unchecked'
  'data-disabled': '' | undefined
}

type Props = NativeInputProps & {
  checked: boolean | undefined
  defaultChecked: boolean
  onCheckedChange: ((checked: boolean) => void) | undefined
  /** Size of the wrapper. */
  className: string
  draw(state: ToggleState): ReactNode
}

/** The platform's own check box, unseen, over a drawing that follows its states as its `peer`. */
export function NativeCheckbox({
  checked: prop,
  defaultChecked: defaultProp,
  onCheckedChange,
  disabled,
  className,
  draw,
  ...attributes
}: Props) {
  const wrapper = useRef<HTMLSpanElement>(null)
  const [checked, setChecked] = useControllableState({
    prop,
    defaultProp,
    onChange: onCheckedChange,
  })
  useFormReset({ inputRef: wrapper, checked, setChecked, form: attributes.form })

  const state: ToggleState = {
    'data-state': checked ? 'checked' : 'unchecked',
    'data-disabled': disabled ? '' : undefined,
  }
  return (
    <span ref={wrapper} className={cn('relative inline-flex shrink-0 align-middle', className)}>
      <input
        type="checkbox"
        checked={checked}
        disabled={disabled}
        onChange={event => setChecked(event.target.checked)}
        className="peer absolute inset-0 z-1 m-0 size-full cursor-pointer opacity-0 disabled:cursor-not-allowed"
        {...state}
        {...attributes}
      />
      {draw(state)}
    </span>
  )
}
