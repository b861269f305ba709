import { useState } from 'react'
import type { LockScreenModelId } from '#core/device-models/lock-screen-specs.ts'
import { CustomLockScreenDeviceModelTabs } from '#renderer/screens/custom-lock-screen/flow/device-model-tabs.tsx'
import { CustomLockScreenDevicePreview } from '#renderer/screens/custom-lock-screen/preview/custom-lock-screen-device-preview.tsx'
import { DeviceAnimation } from '#renderer/shell/device-action/screens/prompts/device-animation.tsx'
import { DeveloperPage } from '../entries/developer-page.tsx'

/** The last step of the slider. */
const LAST = 99

export default function CustomLockScreenAssetsPage() {
  const [deviceModelId, setDeviceModelId] = useState<LockScreenModelId>('tavro')
  const [progress, setProgress] = useState(0)
  return (
    <DeveloperPage title="Custom lockscreen assets">
      <CustomLockScreenDeviceModelTabs deviceModelId={deviceModelId} onChange={setDeviceModelId} />
      <div className="flex h-[400px] items-center gap-24 overflow-x-auto">
        <DeviceAnimation modelId={deviceModelId} action="allowManager" />
        <CustomLockScreenDevicePreview
          deviceModelId={deviceModelId}
          loadingProgress={progress / 100}
        />
        <CustomLockScreenDevicePreview deviceModelId={deviceModelId} showConfirmationButton />
      </div>
      <input
        type="range"
        aria-label="Progress"
        min={0}
        max={LAST}
        value={Math.min(progress, LAST)}
        className="w-[500px] max-w-full"
        onChange={({ target: { valueAsNumber } }) =>
          setProgress(valueAsNumber === LAST ? 100 : valueAsNumber)
        }
      />
    </DeveloperPage>
  )
}
