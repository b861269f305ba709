import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { ConnectTroubleshootingHint } from './connect-troubleshooting-hint.tsx'
import { DeviceActionLoadingScreen } from './device-action-loading-screen.tsx'
import { DevicePrompt } from './device-prompt.tsx'
import { EarlierQuestionHint } from './earlier-question-hint.tsx'
import { useIsTimeOver } from './use-is-time-over.ts'

/** All in milliseconds. They count only where a device that is not seen can be repaired. */
export type ConnectionPatience = {
  /** For so long the device may still turn up by itself. */
  initialLoadingMs?: number | undefined
  loadingStartedAt?: number | undefined
  troubleshootingDelayMs?: number | undefined
}

type Props = ConnectionPatience & {
  /** Of the picture, while no device is known. */
  modelId: DeviceModelId
  device: Device | null
  /** It is there but does not answer: it is locked, or busy with an earlier question. */
  unresponsive?: boolean | undefined
  onRepairModal?: ((open: boolean) => void) | undefined
}

export function UnlockDeviceView(props: Props) {
  const { modelId, device, unresponsive, onRepairModal, initialLoadingMs = 0 } = props
  const { t } = useTranslation()
  const canRepair = !device && onRepairModal !== undefined
  const isWaitOver = useIsTimeOver(canRepair ? initialLoadingMs : 0, props.loadingStartedAt)
  if (!isWaitOver) return <DeviceActionLoadingScreen />

  const isKnown = device && unresponsive
  return (
    <DevicePrompt
      modelId={modelId}
      action="enterPinCode"
      title={t(isKnown ? 'DeviceAction.unlockDevice' : 'DeviceAction.connectAndUnlockDevice')}
      description={isKnown && <EarlierQuestionHint />}
    >
      {canRepair && <ConnectTroubleshootingHint appearsAfterDelay={props.troubleshootingDelayMs} />}
    </DevicePrompt>
  )
}
