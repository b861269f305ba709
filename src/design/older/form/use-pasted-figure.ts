import { type ClipboardEvent, type DragEvent, useState } from 'react'
import { defineError } from '#core/errors/typed-error.ts'
import { useDisplayLocale } from '../../host/host.ts'
import { type FigureUnit, readPastedFigure } from './amount-typing.ts'

/** What was pasted or dropped is no amount, or could be more than one. */
export const UnreadablePaste = defineError('UnreadablePaste')

const NUMBER = /^(\d*)(?:[.,](\d*))?$/

type Options = FigureUnit & { /** More digits before the point would be cut. */ longest?: number }

/**
 * For every field that takes an amount: what is pasted or dropped there becomes the figure that it
 * means, as if the user had typed it. What is not one number changes nothing and is a `refusal`, until the next change.
 */
export function usePastedFigure({ longest = 80, ...unit }: Options) {
  const locale = useDisplayLocale()
  const [refusal, setRefusal] = useState<Error>()

  function onPaste(event: ClipboardEvent<HTMLInputElement>) {
    event.preventDefault()
    const { currentTarget: input, clipboardData } = event
    const start = input.selectionStart ?? 0
    insert(input, clipboardData.getData('text'), start, input.selectionEnd ?? start)
  }

  /** Whoever drags a figure here means this one, not its digits among those that stand here. */
  function onDrop(event: DragEvent<HTMLInputElement>) {
    event.preventDefault()
    const { currentTarget: input, dataTransfer } = event
    input.focus()
    insert(input, dataTransfer.getData('text'), 0, input.value.length)
  }

  function insert(input: HTMLInputElement, text: string, start: number, end: number) {
    const figure = readPastedFigure(text, unit, locale)
    const next = `${input.value.slice(0, start)}${figure}${input.value.slice(end)}`
    const [number, integer = '', decimals = ''] = NUMBER.exec(next.replace(/\s/g, '')) ?? []
    const fits = integer.length <= longest && decimals.length <= unit.magnitude
    if (!figure || !number || !fits) return setRefusal(new UnreadablePaste())
    // The field hears of it as of a keystroke.
    input.setRangeText(figure, start, end, 'end')
    input.dispatchEvent(new InputEvent('input', { bubbles: true, inputType: 'insertFromPaste' }))
  }

  return { refusal, handlers: { onPaste, onDrop, onInput: () => setRefusal(undefined) } }
}
