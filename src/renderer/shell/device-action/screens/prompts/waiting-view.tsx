import { useTranslation } from '#core/display/use-translation.ts'
import { DeviceActionLoadingScreen } from './device-action-loading-screen.tsx'
import { useIsTimeOver } from './use-is-time-over.ts'

/** In milliseconds. Most devices have answered by then. */
const PATIENCE = 4000

/** A device that still shows an earlier question answers nothing else, and only its user can tell. */
export function WaitingView() {
  const { t } = useTranslation()
  const isLong = useIsTimeOver(PATIENCE)
  return (
    <DeviceActionLoadingScreen>
      {isLong && t('DeviceAction.answerEarlierQuestion')}
    </DeviceActionLoadingScreen>
  )
}
