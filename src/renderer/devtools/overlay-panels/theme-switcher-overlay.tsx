import { type PointerEvent, useState } from 'react'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { useTheme } from '#design/norva/foundations/theme-provider.tsx'
import { Moon, Sun } from '#design/norva/icons/icon-set.tsx'
import { setTheme } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { clampPosition, type Position, readPosition, writePosition } from './switcher-position.ts'

export function ThemeSwitcherOverlay() {
  const dispatch = useAppDispatch()
  const isLight = useTheme().colorScheme === 'light'
  const [position, setPosition] = useState(readPosition)
  /** Where the pointer holds it, while it is dragged. */
  const [grip, setGrip] = useState<Position>()

  function drag({ clientX, clientY }: PointerEvent) {
    if (grip) setPosition(clampPosition({ x: clientX - grip.x, y: clientY - grip.y }))
  }
  function drop() {
    setGrip(undefined)
    writePosition(position)
  }

  return (
    <aside
      aria-label="Theme switcher"
      data-testid="theme-overlay"
      style={{ left: position.x, top: position.y, zIndex: 9_999_999_999 }}
      className={`pointer-events-auto fixed ${grip ? 'opacity-80' : ''}`}
    >
      <div className="flex items-center gap-8 rounded-full bg-surface p-4 shadow-md">
        {/* The pointer is captured, so that it may leave the handle while it drags. */}
        <span
          title="Drag to move"
          className="cursor-grab touch-none px-8 text-muted select-none active:cursor-grabbing"
          onPointerDown={event => {
            event.preventDefault()
            event.currentTarget.setPointerCapture(event.pointerId)
            setGrip({ x: event.clientX - position.x, y: event.clientY - position.y })
          }}
          onPointerMove={drag}
          onPointerUp={drop}
          onPointerCancel={drop}
        >
          ⋮⋮
        </span>
        <IconButton
          tooltip
          size="md"
          appearance="base"
          icon={isLight ? Sun : Moon}
          aria-label={isLight ? 'Light theme' : 'Dark theme'}
          onClick={() => dispatch(setTheme(isLight ? 'dark' : 'light'))}
        />
      </div>
    </aside>
  )
}
