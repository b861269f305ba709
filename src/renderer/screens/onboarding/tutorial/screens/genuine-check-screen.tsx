import { useEffect, useState } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { getEnv } from '#core/env/env.ts'
import { connectAndGenuineCheckAction } from '#device/tasks/use-genuine-check.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { DeviceAnimation } from '#renderer/shell/device-action/screens/prompts/device-animation.tsx'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useOnboardingContext } from '../../container/onboarding-context.ts'
import { TutorialParagraph, TutorialSplit, TutorialTitle } from '../tutorial-content.tsx'
import { usePageProperties, useTutorial } from '../tutorial-context.ts'

const root = 'onboarding.screens.tutorial.screens.genuineCheck'

/** They start slowly, and are mostly seen a moment after they were plugged in. */
const slowModels: DeviceModelId[] = ['pelloA', 'pelloB', 'pelloC']

export function GenuineCheckScreen() {
  const { t } = useTranslation()
  const { deviceModelId } = useOnboardingContext()
  const { connectedDevice, setConnectedDevice, isGenuine, onGenuineCheckPassed } = useTutorial()
  const pageProperties = usePageProperties()
  const device = useAppSelector(getCurrentDevice)
  const [shownAt] = useState(() => Date.now())
  useEffect(() => {
    if (device) setConnectedDevice(device)
  }, [device, setConnectedDevice])

  if (!deviceModelId) return null
  const modelId = connectedDevice?.modelId ?? deviceModelId
  const aside = isGenuine ? (
    <DeviceAnimation modelId={modelId} action="onboardingSuccess" />
  ) : (
    <DeviceActionScreen
      // Plugged in again, the device is checked anew without a click.
      key={device?.deviceId ?? 'none'}
      action={connectAndGenuineCheckAction}
      request={null}
      overridesPreferredDeviceModel={deviceModelId}
      onResult={onGenuineCheckPassed}
      {...(slowModels.includes(deviceModelId) && getPatience(shownAt))}
    />
  )
  const texts = isGenuine ? `${root}.success` : root
  // One heading for both: it may have the focus, and a screen reader tells how it changes.
  return (
    <TutorialSplit aside={aside}>
      {isGenuine && <TrackPage {...pageProperties} name="Final Step Your device is ready" />}
      <div role="status">
        <TutorialTitle>{t(`${texts}.title`)}</TutorialTitle>
        <TutorialParagraph>
          {t(`${texts}.description`, { deviceName: t(`devices.${modelId}`) })}
        </TutorialParagraph>
      </div>
    </TutorialSplit>
  )
}

function getPatience(shownAt: number) {
  const isTestRun = Boolean(getEnv('PLAYWRIGHT_RUN'))
  return {
    connectLoadingDelayMs: isTestRun ? 0 : 8000,
    connectLoadingStartedAt: shownAt,
    connectTroubleshootingDelayMs: isTestRun ? 0 : 15_000,
  }
}
