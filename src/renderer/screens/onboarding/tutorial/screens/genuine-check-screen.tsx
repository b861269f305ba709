import { useEffect, useState } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { getEnv } from '#core/env/env.ts'
import { Check } from '#design/norva/icons/icon-set.tsx'
import { connectAndGenuineCheckAction } from '#device/tasks/use-genuine-check.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { DeviceAnimation } from '#renderer/shell/device-action/screens/prompts/device-animation.tsx'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useOnboardingContext } from '../../container/onboarding-context.ts'
import {
  IllustratedRow,
  TutorialParagraph,
  TutorialSplit,
  TutorialTitle,
} from '../tutorial-content.tsx'
import { usePageProperties, useTutorial } from '../tutorial-context.ts'

const root = 'onboarding.screens.tutorial.screens.genuineCheck'

/** They start slowly, and are mostly seen a moment after they were plugged in. */
const slowModels: DeviceModelId[] = ['pelloA', 'pelloB', 'pelloC']

export function GenuineCheckScreen() {
  const { t } = useTranslation()
  const { deviceModelId } = useOnboardingContext()
  const { setConnectedDevice, isGenuine, onGenuineCheckPassed } = useTutorial()
  const device = useAppSelector(getCurrentDevice)
  const [shownAt] = useState(() => Date.now())
  useEffect(() => {
    if (device) setConnectedDevice(device)
  }, [device, setConnectedDevice])

  if (isGenuine) return <GenuineDevice />
  if (!deviceModelId) return null
  return (
    <TutorialSplit
      aside={
        <DeviceActionScreen
          // Plugged in again, the device is checked anew without a click.
          key={device?.deviceId ?? 'none'}
          action={connectAndGenuineCheckAction}
          request={null}
          overridesPreferredDeviceModel={deviceModelId}
          onResult={onGenuineCheckPassed}
          {...(slowModels.includes(deviceModelId) && getPatience(shownAt))}
        />
      }
    >
      <TutorialTitle>{t(`${root}.title`)}</TutorialTitle>
      <TutorialParagraph>{t(`${root}.description`)}</TutorialParagraph>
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

function GenuineDevice() {
  const { t } = useTranslation()
  const { connectedDevice, deviceModelId } = useTutorial()
  const modelId = connectedDevice?.modelId ?? deviceModelId
  const deviceName = t(`devices.${modelId}`)
  return (
    <TutorialSplit aside={<DeviceAnimation modelId={modelId} action="onboardingSuccess" />}>
      <TrackPage {...usePageProperties()} name="Final Step Your device is ready" />
      <IllustratedRow
        icon={Check}
        text={t(`${root}.success.title`)}
        subText={t(`${root}.success.desc`, { deviceName })}
      />
    </TutorialSplit>
  )
}
