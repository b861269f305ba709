import { useState } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { InputField, type InputFieldProps } from './input-field.tsx'
import { useAmountTyping } from './use-amount-typing.ts'
import { usePastedFigure } from './use-pasted-figure.ts'

export type CurrencyAmountInputProps = Omit<
  InputFieldProps,
  'value' | 'onChange' | 'onPaste' | 'onKeyDown' | 'ref' | 'type'
> & {
  /** In the smallest unit, as all amounts. */
  value?: BigNumber | null | undefined
  onChange?: ((amount: BigNumber) => void) | undefined
  /** In which the user reads and types. Its code stands in the field, unless a slot says it. */
  unit: Unit
  onChangeFocus?: ((isFocused: boolean) => void) | undefined
  /** Zero is an amount like any other, and no empty field. */
  allowZero?: boolean | undefined
  /** The amount is not known yet. */
  loading?: boolean | undefined
}

const ZERO = new BigNumber(0)

/** The desktop's amount field. */
export function CurrencyAmountInput(props: CurrencyAmountInputProps) {
  const { value, onChange, unit, onChangeFocus, allowZero, loading, disabled, ...field } = props
  const [isFocused, setFocused] = useState(false)
  const amount = value?.isFinite() ? value : ZERO
  // Whoever clicks into a written zero would type before or behind it.
  const writesZero = Boolean(allowZero && !loading && !isFocused)
  const typing = useAmountTyping({ value: amount, unit, onChange, isFocused, writesZero })
  const paste = usePastedFigure(unit)
  const hasSlot = field.renderLeft !== undefined || field.renderRight !== undefined

  function changeFocus(focused: boolean) {
    setFocused(focused)
    onChangeFocus?.(focused)
  }

  return (
    <InputField
      inputMode="decimal"
      autoComplete="off"
      placeholder={loading ? '…' : '0'}
      aria-busy={loading}
      {...(!hasSlot && (unit.prefixCode ? { renderLeft: unit.code } : { renderRight: unit.code }))}
      {...field}
      {...typing}
      {...paste.handlers}
      {...(paste.refusal && { error: undefined, warning: paste.refusal })}
      style={{ fontVariantNumeric: 'tabular-nums', ...field.style }}
      disabled={disabled || loading}
      onFocus={() => changeFocus(true)}
      onBlur={({ target }) => {
        // Another window may take the focus for a while: half an amount waits for the rest.
        if (document.activeElement !== target) changeFocus(false)
      }}
    />
  )
}
