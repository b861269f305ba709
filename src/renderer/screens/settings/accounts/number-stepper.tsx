import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Minus, Plus } from '#design/norva/icons/icon-set.tsx'

/** Milliseconds. */
const REPEAT_EVERY = 150
const REPORT_AFTER = 250

type NumberStepperProps = {
  label: string
  value: number
  min: number
  max: number
  step?: number
  /** Gets the last value of a burst. */
  onChange(value: number): void
}

export function NumberStepper({ label, min, max, step = 1, ...props }: NumberStepperProps) {
  const { t } = useTranslation()
  const [value, setValue] = useReportedValue(props)
  /** Stays as it is until the field is left: the way to 5 may lead over nothing, and to 10 over 1. */
  const [typed, setTyped] = useState<string>()
  const repetition = useRef<ReturnType<typeof setInterval>>(undefined)
  const stop = () => clearInterval(repetition.current)
  useEffect(() => () => clearInterval(repetition.current), [])

  const clamp = (value: number) => Math.min(max, Math.max(min, value))

  const read = (text: string) => Number.parseInt(text, 10) || 0

  function type(text: string) {
    setTyped(text)
    if (read(text) === clamp(read(text))) setValue(read(text))
  }

  function leave() {
    setTyped(undefined)
    const limited = typed === undefined ? value : clamp(read(typed))
    if (limited !== value) setValue(limited)
  }

  function hold(distance: number) {
    let next = typed === undefined ? value : clamp(read(typed))
    setTyped(undefined)
    const move = () => {
      next = clamp(next + distance)
      setValue(next)
      if (next === min || next === max) stop()
    }
    stop()
    repetition.current = setInterval(move, REPEAT_EVERY)
    window.addEventListener('mouseup', stop, { once: true })
    move()
  }

  const button = (distance: number) => ({
    size: 'xs' as const,
    appearance: 'gray' as const,
    disabled: distance < 0 ? value <= min : value >= max,
    onMouseDown: ({ button }: { button: number }) => button === 0 && hold(distance),
    // The mouse has moved the value when it was pressed; this is the keyboard.
    onClick: ({ detail }: { detail: number }) => detail === 0 && setValue(clamp(value + distance)),
  })
  return (
    <div className="flex w-[150px] items-center gap-4">
      <IconButton
        icon={Minus}
        aria-label={t('settings.stepper.less', { label })}
        {...button(-step)}
      />
      <input
        aria-label={label}
        inputMode="numeric"
        className="h-32 w-full min-w-0 rounded-sm bg-muted-transparent text-center body-2 text-base outline-focus focus:outline-2"
        value={typed ?? value}
        onChange={({ target }) => type(target.value)}
        onBlur={leave}
      />
      <IconButton
        icon={Plus}
        aria-label={t('settings.stepper.more', { label })}
        {...button(step)}
      />
    </div>
  )
}

/** Shows each value at once and reports the last one, at the latest when the field or the window goes. */
function useReportedValue({ value, onChange }: Pick<NumberStepperProps, 'value' | 'onChange'>) {
  const [given, setGiven] = useState(value)
  const [shown, setShown] = useState(value)
  if (given !== value) {
    setGiven(value)
    setShown(value)
  }

  const waiting = useRef<{ timer: ReturnType<typeof setTimeout>; report(): void }>(undefined)
  useEffect(() => {
    const report = () => waiting.current?.report()
    // Before the last settings are written, which happens at the same event.
    const options = { capture: true }
    window.addEventListener('beforeunload', report, options)
    return () => {
      window.removeEventListener('beforeunload', report, options)
      report()
    }
  }, [])

  function set(next: number) {
    setShown(next)
    clearTimeout(waiting.current?.timer)
    const report = () => {
      clearTimeout(timer)
      waiting.current = undefined
      onChange(next)
    }
    const timer = setTimeout(report, REPORT_AFTER)
    waiting.current = { timer, report }
  }
  return [shown, set] as const
}
