import { useCallback, useState } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import { ToggleRow } from '#renderer/dev/toggle-row.tsx'
import type { Tool } from '#renderer/dev/tool.ts'
import { FirmwareHandOver } from '#renderer/devtools/onboarding-machine/firmware-hand-over.tsx'
import { MachineLog } from '#renderer/devtools/onboarding-machine/machine-log.tsx'
import { toPlain, toTreeRows } from '#renderer/devtools/onboarding-machine/plain-value.ts'
import { Tree } from '#renderer/devtools/onboarding-machine/tree.tsx'
import { useOnboardingMachine } from '#renderer/devtools/onboarding-machine/use-onboarding-machine.ts'

export const tool: Tool = {
  label: 'Device onboarding',
  category: 'Device',
  desc: 'Takes a device through its set-up, and shows each step that it reports.',
  Panel: DeviceOnboarding,
}

function DeviceOnboarding() {
  const { machine, device, config, setConfig, send, canConnect, connect, reset } =
    useOnboardingMachine()
  const [screen, setScreen] = useState<'Log' | 'Config'>('Log')
  const { state, context } = machine
  const isRunning = state !== 'idle' && state !== 'done'
  const closeUpdate = useCallback(() => send({ type: 'FIRMWARE_UPDATE_FLOW_CLOSED' }), [send])
  const contextRows = toTreeRows(toPlain(context))
  return (
    <div className="flex flex-col gap-12">
      <div className="flex items-center gap-8">
        <span
          className={`size-8 rounded-full ${isRunning ? 'bg-success-strong' : 'bg-muted-strong'}`}
        />
        <span className="me-auto body-2">{state}</span>
        <ActionButton size="sm" appearance="accent" disabled={!canConnect} onClick={connect}>
          Connect
        </ActionButton>
        <ActionButton
          size="sm"
          appearance="transparent"
          disabled={state === 'idle'}
          onClick={reset}
        >
          Reset
        </ActionButton>
      </div>
      {device && <code className="body-3">{device.deviceName ?? device.modelId}</code>}
      {state === 'done' && (
        <Tree label="Exit" rows={toTreeRows({ isOnboarded: context.onboarding?.isOnboarded })} />
      )}
      {contextRows.length > 0 && <Tree label="Context" rows={contextRows} />}
      {state === 'checks.firmwareUpdateDelegated' && device && (
        <FirmwareHandOver device={device} onClose={closeUpdate} />
      )}
      <SegmentedControl aria-label="Screen" selectedValue={screen} onSelectedChange={setScreen}>
        <SegmentedControlButton value="Log">Log</SegmentedControlButton>
        <SegmentedControlButton value="Config">Config</SegmentedControlButton>
      </SegmentedControl>
      {state === 'failed' && context.error && (
        <p className="body-3 text-error">{context.error.message}</p>
      )}
      {screen === 'Log' ? (
        <MachineLog machine={machine} onSend={type => send({ type })} />
      ) : (
        <>
          <ToggleRow
            label="Check the software"
            selected={config.checksSoftware}
            onChange={checksSoftware => setConfig({ ...config, checksSoftware })}
          />
          <h2 className="body-2-semi-bold">Override</h2>
          <p className="body-3 text-muted">
            Pick a result. Device means the real device answers. Offer update only shows the offer:
            the updater asks the backend again. To reach the updater, set a test provider in
            Settings → Experimental.
          </p>
          <SegmentedControl
            aria-label="Firmware update"
            selectedValue={config.update}
            onSelectedChange={update => setConfig({ ...config, update })}
          >
            <SegmentedControlButton value="device">Device</SegmentedControlButton>
            <SegmentedControlButton value="offer">Offer update</SegmentedControlButton>
            <SegmentedControlButton value="none">No update</SegmentedControlButton>
          </SegmentedControl>
        </>
      )}
    </div>
  )
}
