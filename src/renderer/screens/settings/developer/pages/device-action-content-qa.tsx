import { useState } from 'react'
import { DEVICE_MODEL_IDS, type DeviceModelId } from '#core/device-models/device-model.ts'
import { LockedDeviceError, UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { DeviceActionContent } from '#renderer/shell/device-action/screens/host/device-action-content.tsx'
import type { DeviceActionStatus } from '#renderer/shell/device-action/screens/host/device-step.ts'
import { ChoiceField } from '../entries/choice-field.tsx'
import { DeveloperPage } from '../entries/developer-page.tsx'

const steps = {
  'Nothing to do': { isLoading: true },
  'No device': { device: null },
  'No answer': { unresponsive: true },
  Locked: { isLocked: true },
  'Another app is open': { requestQuitApp: true },
  'Secure connection': { allowManagerRequested: true },
  'Open the app': { requestOpenApp: 'Ethereum' },
  Installation: { installingApp: { appName: 'Ethereum', progress: 0.4 } },
  'A long transaction': { deviceStreamingProgress: 0.3 },
  'The user has refused': { error: new UserRefusedOnDevice() },
  'Still locked': { error: new LockedDeviceError() },
} satisfies Record<string, Partial<DeviceActionStatus>>
type Step = keyof typeof steps

const calm = {
  error: null,
  isLoading: false,
  isLocked: false,
  unresponsive: false,
  requestQuitApp: false,
  allowManagerRequested: false,
  requestOpenApp: null,
  onRetry() {},
}

/** What the wallet shows in each state of a device, without any device. */
export default function DeviceActionContentPlayground() {
  const [step, setStep] = useState<Step>('Nothing to do')
  const [modelId, setModelId] = useState<DeviceModelId>('tavro')
  const device = { deviceId: 'playground', modelId, wired: true }
  return (
    <DeveloperPage title="DeviceActionContent playground">
      <div className="flex flex-wrap gap-16">
        <ChoiceField
          isStacked
          label="State"
          choices={Object.keys(steps) as Step[]}
          value={step}
          onChange={setStep}
        />
        <ChoiceField
          isStacked
          label="Model"
          choices={DEVICE_MODEL_IDS}
          value={modelId}
          onChange={setModelId}
        />
      </div>
      <div className="mx-auto w-full max-w-[480px] rounded-lg border border-muted">
        <DeviceActionContent
          key={step}
          payload={null}
          status={{ ...calm, device, ...steps[step] }}
        />
      </div>
    </DeveloperPage>
  )
}
