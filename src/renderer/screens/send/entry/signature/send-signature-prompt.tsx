import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { getDeviceProductName } from '#renderer/shell/device-action/device-looks.ts'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

export type SendSignaturePromptProps = {
  device: Device | null | undefined
  /** Once, as soon as there is a device. */
  onShown?: (() => void) | undefined
  /** What to compare, when it is no payment. */
  description?: string
  /** What the user will find on the device. */
  children?: ReactNode
}

export function SendSignaturePrompt({
  device,
  onShown,
  description,
  children,
}: SendSignaturePromptProps) {
  const { t } = useTranslation()
  const isShown = !!device
  const report = useEffectEvent(() => onShown?.())
  useEffect(() => {
    if (isShown) report()
  }, [isShown])
  if (!device) return null
  return (
    <DevicePrompt
      modelId={device.modelId}
      action="verify"
      title={t('newSendFlow.sign.title', { wording: getDeviceProductName(device.modelId) })}
      description={description ?? t('newSendFlow.sign.description')}
    >
      <DeviceBlocker />
      {children}
    </DevicePrompt>
  )
}
