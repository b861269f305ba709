import { type ClipboardEvent, useState } from 'react'
import { defineError } from '#core/errors/typed-error.ts'
import { useDisplayLocale } from '../../host/host.ts'
import { type FigureUnit, readPastedFigure } from './amount-typing.ts'

/** What was pasted is no amount, or could be more than one. */
export const UnreadablePaste = defineError('UnreadablePaste')

const NUMBER = /^(\d*)(?:[.,](\d*))?$/

type Options = FigureUnit & { /** More digits before the point would be cut. */ longest?: number }

/**
 * For every field that takes an amount: pastes the figure that the text means, as if the user had
 * typed it. What is not one number changes nothing and is a `refusal`, until the next change.
 */
export function usePastedFigure({ longest = 80, ...unit }: Options) {
  const locale = useDisplayLocale()
  const [refusal, setRefusal] = useState<Error>()

  function onPaste(event: ClipboardEvent<HTMLInputElement>) {
    event.preventDefault()
    const figure = readPastedFigure(event.clipboardData.getData('text'), unit, locale)
    const { currentTarget: input } = event
    const start = input.selectionStart ?? 0
    const end = input.selectionEnd ?? start
    const next = `${input.value.slice(0, start)}${figure}${input.value.slice(end)}`
    const [number, integer = '', decimals = ''] = NUMBER.exec(next.replace(/\s/g, '')) ?? []
    const fits = integer.length <= longest && decimals.length <= unit.magnitude
    if (!figure || !number || !fits) return setRefusal(new UnreadablePaste())
    // The field hears of it as of a keystroke.
    input.setRangeText(figure, start, end, 'end')
    input.dispatchEvent(new InputEvent('input', { bubbles: true, inputType: 'insertFromPaste' }))
  }

  return { refusal, handlers: { onPaste, onInput: () => setRefusal(undefined) } }
}
