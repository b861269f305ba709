import type { ComponentPropsWithRef } from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import { formatAmountInput } from '../foundations/format-amount-input.ts'
import { findCaret, stepOverBlank } from '../foundations/grouped-digits.ts'
import { useComposedText } from '../foundations/use-composed-text.ts'
import { useTypedSigns } from '../foundations/use-typed-signs.ts'

export type AmountFieldProps = Omit<
  ComponentPropsWithRef<'input'>,
  'value' | 'defaultValue' | 'onChange' | 'size' | 'type'
> & {
  /** What was typed, such as "1234." */
  value: string
  /** Gets the amount without blanks and with a dot: keep it as it is, "1234." too. */
  onValueChange(value: string): void
  maxIntegerLength?: number
  maxDecimalLength?: number
  /** The sign before decimals in the user's own language. */
  decimalSign?: string
  currencyText?: string
  currencyPosition?: 'start' | 'end'
}

const unlimited = { maxIntegerLength: Infinity, maxDecimalLength: Infinity }

/** The one large amount of a screen. With `aria-invalid` it turns red. */
export function AmountField({
  value,
  onValueChange,
  maxIntegerLength = 9,
  maxDecimalLength = 9,
  decimalSign = '.',
  currencyText,
  currencyPosition = 'end',
  placeholder = '0',
  disabled,
  onKeyDown,
  className,
  ...attributes
}: AmountFieldProps) {
  const isDisabled = useDisabledContext({ consumerName: 'AmountField', mergeWith: { disabled } })
  const { composition, handlers } = useComposedText(type)
  const text =
    composition ?? formatAmountInput(value, { ...unlimited, decimalSeparator: decimalSign })
  const readSigns = useTypedSigns({ decimalSign, decimals: maxDecimalLength, shown: text })
  const format = (text: string) =>
    formatAmountInput(text, {
      // An amount that came from elsewhere, such as a whole balance, may be longer.
      maxIntegerLength: Math.max(maxIntegerLength, value.split('.')[0]?.length ?? 0),
      maxDecimalLength,
      decimalSeparator: decimalSign,
    })

  function type(input: HTMLInputElement) {
    const text = input.value.normalize('NFKC')
    readSigns({ text, caret: input.selectionStart ?? text.length }, ({ text, caret }) => {
      const next = format(text)
      // Written at once, so that the caret has a place to stay.
      input.value = next
      const place = findCaret(next, countSigns(format(text.slice(0, caret)), next))
      input.setSelectionRange(place, place)
      onValueChange(next.replaceAll(' ', '').replace(decimalSign, '.'))
      return next
    })
  }

  const currency = currencyText && (
    <span className={cn('shrink-0', !isDisabled && 'text-muted')}>{currencyText}</span>
  )
  return (
    <label
      className={cn(
        'inline-flex max-w-full items-baseline justify-center gap-8 text-base tabular-nums',
        sizeFor(text.length + (currencyText?.length ?? 0)),
        isDisabled ? 'cursor-not-allowed text-disabled' : 'cursor-text has-aria-invalid:text-error',
        className,
      )}
    >
      {/* As high as the largest type, so that nothing below moves when it shrinks. */}
      <span aria-hidden="true" className="-me-8 w-0 heading-0-semi-bold">
        {'\u200b'}
      </span>
      {currencyPosition === 'start' && currency}
      <span className="relative min-w-0">
        {/* Makes the field as wide as its text. */}
        <span aria-hidden="true" className="invisible pe-2 whitespace-pre">
          {text || placeholder}
        </span>
        <input
          type="text"
          inputMode="decimal"
          autoComplete="off"
          disabled={isDisabled}
          placeholder={placeholder}
          className="absolute inset-0 w-full bg-transparent caret-active outline-none placeholder:text-muted disabled:cursor-not-allowed"
          {...attributes}
          value={text}
          onKeyDown={event => {
            stepOverBlank(event)
            onKeyDown?.(event)
          }}
          {...handlers}
        />
      </span>
      {currencyPosition === 'end' && currency}
    </label>
  )
}

/** A zero at the start goes as soon as another digit follows it. */
const countSigns = (before: string, text: string) =>
  (text.startsWith('0') ? before : before.replace(/^0/, '')).replaceAll(' ', '').length

/** What is long, its currency included, takes smaller type, so that all digits stay in view. */
const sizeFor = (length: number) =>
  length <= 11
    ? 'heading-0-semi-bold'
    : length <= 17
      ? 'heading-2-semi-bold'
      : 'heading-4-semi-bold'
