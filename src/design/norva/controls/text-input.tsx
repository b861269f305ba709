import {
  type ChangeEvent,
  type ComponentPropsWithRef,
  type ReactNode,
  useId,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { cn } from '../foundations/class-names.ts'
import { DisabledProvider, useDisabledContext } from '../foundations/disabled-scope.tsx'
import { useKitText } from '../foundations/kit-text.ts'
import { CheckmarkCircle, DeleteCircle, Warning } from '../icons/icon-set.tsx'
import { InteractiveIcon } from './interactive-icon.tsx'

const statuses = {
  success: { Icon: CheckmarkCircle, box: 'border-success', text: 'text-success' },
  error: { Icon: Warning, box: 'border-error', text: 'text-error' },
}

export type TextInputProps = Omit<ComponentPropsWithRef<'input'>, 'prefix' | 'size'> & {
  label?: ReactNode
  /** A line below the field: what is expected, or what is wrong. */
  helperText?: ReactNode
  status?: keyof typeof statuses
  /** Shows how many characters are typed out of so many. */
  maxCount?: number
  hideClearButton?: boolean
  /** Called when the clear button has emptied the field; `onChange` hears of it too. */
  onClear?(): void
  prefix?: ReactNode
  suffix?: ReactNode
  /** Classes of the box around the text. */
  containerClassName?: string
  inputClassName?: string
}

export function TextInput({
  label,
  helperText,
  status,
  maxCount,
  hideClearButton = false,
  onClear,
  prefix,
  suffix,
  className,
  containerClassName,
  inputClassName,
  ref,
  id,
  disabled,
  placeholder,
  onChange,
  ...attributes
}: TextInputProps) {
  const t = useKitText()
  const isDisabled = useDisabledContext({ consumerName: 'TextInput', mergeWith: { disabled } })
  const ownId = useId()
  const inputId = id ?? ownId
  const helperId = `${inputId}-helper`
  const input = useRef<HTMLInputElement>(null)
  useImperativeHandle(ref, () => input.current as HTMLInputElement)

  const [typed, setTyped] = useState(attributes.defaultValue)
  const text = String(attributes.value ?? typed ?? '')
  const follow = (event: ChangeEvent<HTMLInputElement>) => {
    setTyped(event.target.value)
    onChange?.(event)
  }
  const clear = () => {
    if (!input.current) return
    empty(input.current)
    input.current.focus()
    onClear?.()
  }

  return (
    <div className={cn('flex w-full flex-col gap-8', className)}>
      {label && (
        <label htmlFor={inputId} className="body-2-semi-bold text-base">
          {label}
        </label>
      )}
      <div
        className={cn(
          'group/field flex h-48 w-full items-center gap-8 rounded-sm border border-transparent bg-muted px-16 body-1 text-base transition-colors hover:bg-muted-hover',
          'outline-focus has-[input:focus]:outline-2 has-[input:disabled]:bg-disabled has-[input:disabled]:text-disabled',
          status && statuses[status].box,
          containerClassName,
        )}
      >
        <DisabledProvider value={{ disabled: isDisabled }}>
          {prefix && (
            <label htmlFor={inputId} className="flex shrink-0 items-center">
              {prefix}
            </label>
          )}
          <input
            ref={input}
            id={inputId}
            disabled={isDisabled}
            aria-invalid={status === 'error' || undefined}
            aria-describedby={helperText ? helperId : undefined}
            // The clear button hides while the browser shows a placeholder, be it a blank one.
            placeholder={placeholder || ' '}
            onChange={follow}
            className={cn(
              'h-full min-w-0 grow bg-transparent text-ellipsis outline-none placeholder:text-muted disabled:cursor-not-allowed disabled:placeholder:text-disabled',
              inputClassName,
            )}
            {...attributes}
          />
          {!hideClearButton && !isDisabled && !attributes.readOnly && (
            <InteractiveIcon
              icon={DeleteCircle}
              size={20}
              aria-label={t('components.textInput.clearAriaLabel')}
              onClick={clear}
              className="group-has-placeholder-shown/field:hidden"
            />
          )}
          {suffix}
        </DisabledProvider>
      </div>
      <Notes
        id={helperId}
        helperText={helperText}
        status={status}
        count={text.length}
        maxCount={maxCount}
      />
    </div>
  )
}

type NotesProps = Pick<TextInputProps, 'helperText' | 'status' | 'maxCount'> & {
  id: string
  count: number
}

function Notes({ id, helperText, status, count, maxCount }: NotesProps) {
  const isEmpty = !helperText && maxCount === undefined
  const look = status && statuses[status]
  return (
    <div className={isEmpty ? 'contents' : 'flex items-start gap-8 body-3 text-muted'}>
      {/* It stands before there is a text: screen readers speak what changes in it. */}
      <div aria-live="polite" className="contents">
        {helperText && (
          <p id={id} className={cn('flex min-w-0 items-start gap-4 wrap-anywhere', look?.text)}>
            {look && <look.Icon size={16} />}
            {helperText}
          </p>
        )}
      </div>
      {maxCount !== undefined && (
        <span className={cn('ms-auto tabular-nums', count > maxCount && 'text-error')}>
          {count}/{maxCount}
        </span>
      )}
    </div>
  )
}

/** Empties the field as if by typing: React takes no notice of a value set in the ordinary way. */
function empty(input: HTMLInputElement) {
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(input, '')
  input.dispatchEvent(new Event('input', { bubbles: true }))
}
