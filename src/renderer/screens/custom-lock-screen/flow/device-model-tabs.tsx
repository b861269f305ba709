import { getDeviceModel } from '#core/device-models/device-model.ts'
import {
  CUSTOM_LOCK_SCREEN_MODELS,
  type LockScreenModelId,
} from '#core/device-models/lock-screen-specs.ts'
import { PillTabs } from '#design/older/choices/pill-tabs.tsx'
import { getDeviceModelPicture } from '#renderer/shell/device-action/device-looks.ts'

type Props = { deviceModelId: LockScreenModelId; onChange(deviceModelId: LockScreenModelId): void }

/** Shows the flow as it is for another model. */
export function CustomLockScreenDeviceModelTabs({ deviceModelId, onChange }: Props) {
  return (
    <PillTabs
      initialActiveIndex={CUSTOM_LOCK_SCREEN_MODELS.indexOf(deviceModelId)}
      onTabChange={index => onChange(CUSTOM_LOCK_SCREEN_MODELS[index] ?? deviceModelId)}
    >
      {CUSTOM_LOCK_SCREEN_MODELS.map(modelId => {
        const Picture = getDeviceModelPicture(modelId)
        return (
          <span
            key={`settings-developer-debug-cls-${modelId}`}
            className="inline-flex items-center justify-center gap-8"
          >
            <Picture size={16} />
            {getDeviceModel(modelId).productName}
          </span>
        )
      })}
    </PillTabs>
  )
}
