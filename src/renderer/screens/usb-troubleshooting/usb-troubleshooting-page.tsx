import { type ReactNode, useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { OnboardingTopBar } from '#renderer/screens/onboarding/pieces/onboarding-top-bar.tsx'
import { getOsPlatform } from '#renderer/shell/bridge/system-facts.ts'
import { type Device, getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { ConnectionWatcher } from './connection-watcher.tsx'
import { DeviceSelectionStep, type TroubleshootingEvent } from './device-selection-step.tsx'
import { EntryStep } from './entry-step.tsx'
import { ConnectionIssueSolution } from './solutions/connection-issue-solution.tsx'
import { getAccessCommand, LinuxSolution, WindowsSolution } from './solutions/system-solutions.tsx'

type Step = 'entry' | 'windows' | 'linux' | 'connectionIssue' | 'deviceSelection' | 'notFixed'

function getSteps(): Step[] {
  const platform = getOsPlatform()
  const steps: Step[] = ['entry']
  if (platform === 'win32') steps.push('windows')
  if (platform === 'linux' && getAccessCommand()) steps.push('linux')
  return [...steps, 'connectionIssue', 'deviceSelection', 'notFixed']
}

/** For those whose device is plugged in and yet not seen: one thing to try after the other. */
export default function UsbTroubleshootingPage() {
  const { t } = useTranslation()
  const steps = getSteps()
  const [index, setIndex] = useState(useFirstStep(steps.length))
  const device = useAppSelector(getCurrentDevice)
  const [answered, setAnswered] = useState<Device | null>(null)
  const isConnected = device !== null && answered === device
  const [submitButton, setSubmitButton] = useState<ReactNode>(null)
  const leave = useWayBack()
  const step = steps[index] ?? 'entry'
  const goOn = () => setIndex(index + 1)
  const goBack = () => (index > 0 ? setIndex(index - 1) : leave())
  const answer = ({ type }: TroubleshootingEvent) => (type === 'DONE' ? goOn() : goBack())

  const selection = <DeviceSelectionStep done={step === 'notFixed'} sendEvent={answer} />
  const views: Record<Step, ReactNode> = {
    entry: <EntryStep onStart={goOn} onBack={leave} />,
    windows: <WindowsSolution number={index} />,
    linux: <LinuxSolution number={index} />,
    connectionIssue: (
      <ConnectionIssueSolution number={index} onProvideSubmit={setSubmitButton} onSaved={goOn} />
    ),
    deviceSelection: selection,
    notFixed: selection,
  }
  const isSolution = ['windows', 'linux', 'connectionIssue'].includes(step)

  return (
    <div className="flex min-h-screen animate-fade-in flex-col bg-base text-base">
      <TrackPage category="USBTroubleshooting" name={step} />
      <OnboardingTopBar onClickPrevious={goBack} />
      <main className="mx-auto flex w-[1040px] max-w-full grow flex-col gap-24 px-40 pb-40">
        <div className="my-auto">{views[step]}</div>
        {isSolution && (
          <>
            <ConnectionWatcher onExit={leave} onDone={() => setAnswered(device)} />
            {!isConnected && (
              <div className="flex justify-end gap-8">
                {submitButton}
                <ActionButton appearance="gray" onClick={goOn}>
                  {t('connectTroubleshooting.stillNothing')}
                </ActionButton>
              </div>
            )}
          </>
        )}
      </main>
    </div>
  )
}

/** The store's index, when it has brought the user here. */
function useFirstStep(count: number): number {
  const { state } = useLocation()
  const index = Number(state?.USBTroubleshootingIndex ?? 0)
  return Number.isInteger(index) ? Math.min(Math.max(index, 0), count - 1) : 0
}

/** To where the user came from, which may be the middle of a set-up. */
function useWayBack(): () => void {
  const navigate = useNavigate()
  const { key } = useLocation()
  return () => void (key === 'default' ? navigate('/') : navigate(-1))
}
