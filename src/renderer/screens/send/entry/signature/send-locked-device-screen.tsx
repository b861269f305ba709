import { useEffect, useEffectEvent } from 'react'
import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'

export type SendLockedDeviceScreenProps = {
  deviceModelId: DeviceModelId
  /** Absent while the wallet notices by itself that the device is unlocked. */
  onRetry?: (() => void) | undefined
  onShown?: (() => void) | undefined
}

export function SendLockedDeviceScreen(props: SendLockedDeviceScreenProps) {
  const { deviceModelId, onRetry, onShown } = props
  const { t } = useTranslation()
  const report = useEffectEvent(() => onShown?.())
  useEffect(() => report(), [])
  return (
    <DevicePrompt
      modelId={deviceModelId}
      action="enterPinCode"
      title={t('errors.LockedDeviceError.descriptionWithProductName', {
        productName: getDeviceModel(deviceModelId).productName,
      })}
    >
      <DeviceBlocker />
      {onRetry && (
        <ActionButton size="lg" isFull onClick={() => onRetry()}>
          {t('common.retry')}
        </ActionButton>
      )}
    </DevicePrompt>
  )
}
