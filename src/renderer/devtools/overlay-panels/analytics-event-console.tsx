import { useState } from 'react'
import { Checkbox } from '#design/norva/controls/checkbox.tsx'
import { AnalyticsEventList } from './analytics-event-list.tsx'

const modes = ['transparent', 'opaque', 'hidden'] as const
const icons = { left: '→', right: '←' }

/** Stands at one side of the window, always light. */
export function AnalyticsEventConsole() {
  const [side, setSide] = useState<'left' | 'right'>('right')
  const [mode, setMode] = useState<(typeof modes)[number]>('transparent')
  const [showExtraProps, setShowExtraProps] = useState(false)
  const [hideSyncEvents, setHideSyncEvents] = useState(false)
  const other = side === 'left' ? 'right' : 'left'
  const button =
    'pointer-events-auto size-24 cursor-pointer rounded-sm bg-white text-black outline-focus focus-visible:outline-2'
  return (
    <aside
      aria-label="Analytics events"
      data-testid="analytics-overlay"
      style={{ [side]: 10 }}
      className={`light pointer-events-none fixed top-64 bottom-10 z-[9999] flex gap-8 body-4 text-black ${side === 'left' ? 'flex-row-reverse' : ''}`}
    >
      {mode !== 'hidden' && (
        <div
          className={
            mode === 'opaque'
              ? 'pointer-events-auto flex flex-col gap-8 overflow-y-auto rounded-md bg-white p-12'
              : 'overflow-hidden opacity-60'
          }
        >
          {mode === 'opaque' && (
            <>
              <Option
                label="Show extra properties"
                isOn={showExtraProps}
                onChange={setShowExtraProps}
              />
              <Option
                label="Hide Sync* events"
                isOn={hideSyncEvents}
                onChange={setHideSyncEvents}
              />
              <span>Click on an event to show its extra properties</span>
              <hr />
            </>
          )}
          <AnalyticsEventList showExtraProps={showExtraProps} hideSyncEvents={hideSyncEvents} />
        </div>
      )}
      <div className="flex flex-col items-end gap-4">
        <button
          type="button"
          aria-label={`Move to the ${other}`}
          className={button}
          onClick={() => setSide(other)}
        >
          {icons[side]}
        </button>
        <button
          type="button"
          aria-label={`Events: ${mode}`}
          className={button}
          onClick={() => setMode(modes[(modes.indexOf(mode) + 1) % modes.length] ?? 'hidden')}
        >
          ∿
        </button>
      </div>
    </aside>
  )
}

type OptionProps = { label: string; isOn: boolean; onChange(isOn: boolean): void }

const Option = ({ label, isOn, onChange }: OptionProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the checkbox is one
  <label className="flex items-center gap-8">
    <Checkbox checked={isOn} onCheckedChange={onChange} />
    {label}
  </label>
)
