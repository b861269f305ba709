import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import {
  DisconnectedDeviceDuringOperation,
  LanguageInstallRefusedOnDevice,
  UserRefusedFirmwareUpdate,
} from '#core/errors/device-errors.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import type { FirmwareUpdateContext } from '#device/firmware/firmware-update.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { importSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { FirmwareStepLayout } from './firmware-step-layout.tsx'
import { FirmwareUpdateErrorStep } from './firmware-update-error-step.tsx'
import { FirmwareUpdateSuccessStep } from './firmware-update-success-step.tsx'
import { ChangeDeviceLanguagePrompt } from './restore/change-device-language-prompt.tsx'
import { FirmwareDisclaimerStep } from './update/firmware-disclaimer-step.tsx'
import { FirmwareUpdateProgressView } from './update/firmware-update-progress-view.tsx'
import { ResetInstructionsStep } from './update/reset-instructions-step.tsx'

const device: Device = { deviceId: '1', modelId: 'tavro', wired: true }
const deviceInfo = { version: '2.2.0', languageId: 1 } as DeviceInfo
const hash = '5c0d3f1be4a7c2a91b6c5e7f0d2a48c3915f7be60dd4a1c27f3e8b90a6d5c4e1'
const firmware: FirmwareUpdateContext = {
  osu: { name: '2.3.0-osu', hash, notes: '# 2.3.0\n\n- Faster start\n- Clearer texts' },
  final: { name: '2.3.0', bytes: 1 },
}
const ignore = () => {}

/** Steps side by side, each as large as in the drawer. */
function Drawers({ children }: { children: ReactNode[] }) {
  const [store] = useState(() => {
    const created = createStore()
    created.dispatch(importSettings({ hasCompletedOnboarding: true }))
    return created
  })
  return (
    <Provider store={store}>
      <div className="grid grid-cols-2 gap-16">
        {children.map((child, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they never change
          <div key={index} className="flex h-560 flex-col bg-base">
            {child}
          </div>
        ))}
      </div>
    </Provider>
  )
}

const progress = { deviceModelId: 'tavro', deviceInfo, firmware, hasHash: true } as const

export const Update = () => (
  <Drawers>
    <FirmwareDisclaimerStep firmware={firmware} onContinue={ignore} />
    <ResetInstructionsStep deviceModelId="umbra" onContinue={ignore} onCancel={ignore} />
    <FirmwareStepLayout>
      <FirmwareUpdateProgressView {...progress} displayedOnDevice step="preparing" />
    </FirmwareStepLayout>
    <FirmwareStepLayout>
      <FirmwareUpdateProgressView
        {...progress}
        deviceModelId="pelloC"
        displayedOnDevice
        step="preparing"
      />
    </FirmwareStepLayout>
    <FirmwareStepLayout>
      <FirmwareUpdateProgressView
        {...progress}
        displayedOnDevice={false}
        step="transfer"
        progress={0.4}
      />
    </FirmwareStepLayout>
    <FirmwareStepLayout>
      <FirmwareUpdateProgressView {...progress} displayedOnDevice={false} step="restarting" />
    </FirmwareStepLayout>
  </Drawers>
)

const failure = { device, onRetry: ignore, onDrawerClose: ignore }

export const Failures = () => (
  <Drawers>
    <FirmwareUpdateErrorStep {...failure} error={new DisconnectedDeviceDuringOperation()} />
    <FirmwareUpdateErrorStep {...failure} error={new UserRefusedFirmwareUpdate()} />
    <FirmwareUpdateErrorStep
      {...failure}
      error={new LanguageInstallRefusedOnDevice()}
      onSkip={ignore}
    />
    <FirmwareUpdateErrorStep {...failure} error={new Error('something else')} />
  </Drawers>
)

export const End = () => (
  <Drawers>
    <FirmwareStepLayout onCancel={ignore} onContinue={ignore}>
      <ChangeDeviceLanguagePrompt
        deviceModelId="tavro"
        showActions={false}
        descriptionWording="Your device can speak Thai now, as this wallet does. Do you want to change its language?"
      />
    </FirmwareStepLayout>
    <FirmwareUpdateSuccessStep deviceModelId="tavro" appsToBeReinstalled onDrawerClose={ignore} />
    <FirmwareUpdateSuccessStep
      deviceModelId="pelloB"
      appsToBeReinstalled={false}
      onDrawerClose={ignore}
    />
  </Drawers>
)
