import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { getDecimalSeparator } from '#core/display/number-text.ts'
import { useDisplayLocale } from '../../host/host.ts'
import { stepOverBlank } from '../../norva/foundations/grouped-digits.ts'
import { useComposedText } from '../../norva/foundations/use-composed-text.ts'
import { useTypedSigns } from '../../norva/foundations/use-typed-signs.ts'
import { type TypedAmount, typeAmount, writeAmount } from './amount-typing.ts'

/** Some owners check an amount with a server before they hand it back. */
const PATIENCE = 2000

type Draft = {
  /** New with each keystroke, even one that changed nothing, so that the caret is put back. */
  typed: Pick<TypedAmount, 'text' | 'caret'>
  magnitude: number
  /** What the owner may still answer, in this order: its value before, then all that was typed. */
  awaited: BigNumber[]
}

type AmountTyping = {
  value: BigNumber
  unit: Unit
  onChange: ((amount: BigNumber) => void) | undefined
  isFocused: boolean
  /** Otherwise a zero is an empty field. */
  writesZero: boolean
}

/**
 * Keeps what the user types while the owner's value comes late, and gives way as soon as the owner
 * has another amount.
 */
export function useAmountTyping(o: AmountTyping) {
  const { value, unit, onChange, isFocused, writesZero } = o
  const locale = useDisplayLocale()
  const input = useRef<HTMLInputElement>(null)
  const [draft, setDraft] = useState<Draft>()
  const { composition, handlers } = useComposedText(({ value, selectionStart }) =>
    type(value, selectionStart ?? value.length),
  )

  const current = followOwner(draft, value, unit)
  if (current !== draft) setDraft(current)
  const isEmpty = value.isZero() && !writesZero
  const text = current?.typed.text ?? (isEmpty ? '' : writeAmount(value, unit, locale))

  const readSigns = useTypedSigns({
    decimalSign: getDecimalSeparator(locale),
    decimals: unit.magnitude,
    shown: text,
  })

  const typed = current?.typed
  useLayoutEffect(() => {
    if (typed) input.current?.setSelectionRange(typed.caret, typed.caret)
  }, [typed])

  const isAwaiting = current !== undefined && current.awaited.length > 1
  const isLeft = current !== undefined && !isFocused
  useEffect(() => {
    if (!isLeft) return
    const timer = setTimeout(() => setDraft(undefined), isAwaiting ? PATIENCE : 0)
    return () => clearTimeout(timer)
  }, [isLeft, isAwaiting])

  function type(next: string, caret: number) {
    const awaited = current?.awaited ?? [value]
    const { magnitude } = unit
    readSigns({ text: next, caret }, figure => {
      const typed = typeAmount(figure.text, figure.caret, unit, locale)
      if (!typed) {
        const caretBefore = Math.max(0, caret - (next.length - text.length))
        setDraft({ typed: { text, caret: caretBefore }, magnitude, awaited })
        return text
      }
      const isNew = !awaited.at(-1)?.eq(typed.amount)
      setDraft({ typed, magnitude, awaited: isNew ? [...awaited, typed.amount] : awaited })
      if (isNew) onChange?.(typed.amount)
      return typed.text
    })
  }

  return {
    ref: input,
    value: composition ?? text,
    ...handlers,
    onKeyDown: stepOverBlank,
  }
}

function followOwner(draft: Draft | undefined, value: BigNumber, unit: Unit): Draft | undefined {
  if (draft?.magnitude !== unit.magnitude) return undefined
  const answered = draft.awaited.findIndex(amount => amount.eq(value))
  if (answered <= 0) return answered === 0 ? draft : undefined
  return { ...draft, awaited: draft.awaited.slice(answered) }
}
