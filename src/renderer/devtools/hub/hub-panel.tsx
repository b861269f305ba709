import { useEffect, useState, useSyncExternalStore } from 'react'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { ChevronDown, ChevronUp, Refresh, Tools } from '#design/norva/icons/icon-set.tsx'
import { Select } from '#design/norva/menus/select.tsx'
import type { HubDevice, HubTransport } from './hub-transport.ts'
import { TransportDebugDialog } from './transport-debug-dialog.tsx'

const NO_TARGET = { value: 'everybody', label: 'Everybody' }

const lights = {
  open: 'bg-success-strong',
  connecting: 'bg-warning-strong',
  failed: 'bg-error-strong',
  closed: 'bg-muted-strong',
}

export type HubPanelProps = {
  transport: HubTransport
  /** "tool" chooses whom to write to. */
  role: string
  target?: string
  setTarget?(target: string): void
  hubUrl: string
  setHubUrl(url: string): void
}

/** Connected only while it is open. */
export function HubPanel(props: HubPanelProps) {
  const { transport, role, target = '', setTarget, hubUrl, setHubUrl } = props
  const { status, url, devices } = useSyncExternalStore(transport.subscribe, transport.getState)
  const [isExpanded, setExpanded] = useState(false)
  const [isDebugOpen, setDebugOpen] = useState(false)
  const [known, setKnown] = useState<HubDevice[]>([])
  if (devices.length > 0 && devices !== known) setKnown(devices)
  useEffect(() => () => transport.close(), [transport])

  const choices =
    status === 'open' && devices.length === 0
      ? [NO_TARGET]
      : known.map(({ id, name }) => ({ value: id, label: name }))

  function toggle() {
    if (isExpanded) transport.close()
    else if (hubUrl) transport.setUrl(hubUrl)
    setExpanded(!isExpanded)
  }

  return (
    <section data-testid="hub-panel" className="flex flex-col gap-8 border-t border-muted pt-8">
      <button
        type="button"
        aria-expanded={isExpanded}
        className="flex cursor-pointer items-center gap-8 body-3 outline-focus focus-visible:outline-2"
        onClick={toggle}
      >
        <span title={status} className={`size-8 rounded-full ${lights[status]}`} />
        WS
        <span className="rounded-full bg-muted px-8 body-4">{role}</span>
        <span className="ms-auto">
          {isExpanded ? <ChevronDown size={16} /> : <ChevronUp size={16} />}
        </span>
      </button>
      {isExpanded && (
        <>
          {role === 'tool' && (
            <Select
              label="Target"
              items={choices}
              value={target || (choices.includes(NO_TARGET) ? NO_TARGET.value : '')}
              onValueChange={value => setTarget?.(value === NO_TARGET.value ? '' : value)}
            />
          )}
          <TextInput
            hideClearButton
            id="hubUrl"
            label="Hub URL"
            inputClassName="text-[12px]"
            value={hubUrl}
            onChange={event => setHubUrl(event.target.value)}
            onKeyDown={event => event.key === 'Enter' && transport.setUrl(hubUrl)}
          />
          <div className="flex gap-8">
            <IconButton
              size="xs"
              appearance="gray"
              icon={Refresh}
              aria-label="Refresh"
              onClick={() => transport.setUrl(url || hubUrl)}
            />
            <IconButton
              size="xs"
              appearance="gray"
              icon={Tools}
              aria-label="Repair"
              onClick={() => setDebugOpen(true)}
            />
          </div>
        </>
      )}
      <TransportDebugDialog {...props} isOpen={isDebugOpen} onClose={() => setDebugOpen(false)} />
    </section>
  )
}
