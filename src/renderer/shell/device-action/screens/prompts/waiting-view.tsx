import { DeviceActionLoadingScreen } from './device-action-loading-screen.tsx'
import { EarlierQuestionHint } from './earlier-question-hint.tsx'
import { useIsTimeOver } from './use-is-time-over.ts'

/** In milliseconds. Most devices have answered by then. */
const PATIENCE = 4000

/** A device that still shows an earlier question answers nothing else, and only its user can tell. */
export function WaitingView() {
  const isLong = useIsTimeOver(PATIENCE)
  return <DeviceActionLoadingScreen>{isLong && <EarlierQuestionHint />}</DeviceActionLoadingScreen>
}
