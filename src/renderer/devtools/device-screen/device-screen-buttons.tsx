import { useEffect, useEffectEvent, useRef } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { ScreenInput } from './screen-capture.ts'

const buttons = [
  { id: 'left', label: 'Left' },
  { id: 'both', label: 'Both' },
  { id: 'right', label: 'Right' },
]
const activationKeys = ['Enter', ' ']

/** Milliseconds. A shorter press is sent as a whole. */
const HOLD_TIME = 150

type Press = { button: string; timer: ReturnType<typeof setTimeout>; isHeld: boolean }

export function DeviceScreenButtons({ onPress }: { onPress: ScreenInput['pressButton'] }) {
  const press = useRef<Press>(undefined)

  function start(button: string) {
    if (press.current) return
    const timer = setTimeout(() => {
      if (press.current) press.current.isHeld = true
      void onPress(button, 'press')
    }, HOLD_TIME)
    press.current = { button, timer, isHeld: false }
  }

  function end() {
    const ended = press.current
    if (!ended) return
    press.current = undefined
    clearTimeout(ended.timer)
    void onPress(ended.button, ended.isHeld ? 'release' : 'press-and-release')
  }

  const letGo = useEffectEvent(() => {
    clearTimeout(press.current?.timer)
    if (press.current?.isHeld) void onPress(press.current.button, 'release')
    press.current = undefined
  })
  useEffect(() => () => letGo(), [])

  return (
    <div className="flex gap-8">
      {buttons.map(({ id, label }) => (
        <ActionButton
          key={id}
          size="sm"
          appearance="gray"
          aria-label={`${label} button`}
          data-testid={`button_device-screen-${id}`}
          className="grow basis-0 touch-none"
          onPointerDown={event => {
            if (event.button !== 0) return
            event.currentTarget.setPointerCapture(event.pointerId)
            start(id)
          }}
          onPointerUp={end}
          onPointerCancel={end}
          onKeyDown={event => {
            if (!activationKeys.includes(event.key)) return
            event.preventDefault()
            start(id)
          }}
          onKeyUp={event => activationKeys.includes(event.key) && end()}
          onBlur={end}
        >
          {label}
        </ActionButton>
      ))}
    </div>
  )
}
