import { useTranslation } from '#core/display/use-translation.ts'
import { DeviceActionLoadingScreen } from './device-action-loading-screen.tsx'
import { useHolderHint } from './use-holder-hint.ts'
import { useIsTimeOver } from './use-is-time-over.ts'

/** In milliseconds. Most devices and services have answered by then. */
const PATIENCE = 4000

/**
 * A slow service may be the cause. And a device that still shows an earlier question answers nothing
 * else, which only its user can tell.
 */
export function WaitingView() {
  const { t } = useTranslation()
  const holderHint = useHolderHint()
  const isLong = useIsTimeOver(PATIENCE)
  return (
    <DeviceActionLoadingScreen>
      {isLong && (holderHint ?? t('DeviceAction.takesLonger'))}
    </DeviceActionLoadingScreen>
  )
}
