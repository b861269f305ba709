import { useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { getEnv } from '#core/env/env.ts'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { AnimationPlayer } from '#design/older/motion/animation-player.tsx'
import { getDeviceAnimation } from '#design/wallet/device-animations/get-device-animation.ts'
import { DeviceIllustration } from '#design/wallet/device-pictures/device-illustration.tsx'
import { useFinishOnboarding } from '#renderer/screens/onboarding/container/use-finish-onboarding.ts'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { lastSeenDeviceSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { COMPANION_ANALYTICS_FLOW } from '../../steps/companion-flow.ts'

const REST = 6000

/** The device is set up: the wallet keeps that, and leads on. */
export default function SyncOnboardingCompletion() {
  const device = useAppSelector(getCurrentDevice)
  const lastSeen = useAppSelector(lastSeenDeviceSelector)
  const { state } = useLocation()
  const { recordOnboarding, leaveOnboarding } = useFinishOnboarding()

  const record = useEffectEvent(() =>
    recordOnboarding(
      device ?? (lastSeen && { deviceId: '', modelId: lastSeen.modelId, wired: false }),
    ),
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: the device is what is kept
  useEffect(() => record(), [device, lastSeen])

  const leave = useEffectEvent(leaveOnboarding)
  useEffect(() => {
    const timer = setTimeout(() => leave(), REST)
    return () => clearTimeout(timer)
  }, [])

  return (
    <CompletionView
      deviceModelId={device?.modelId ?? lastSeen?.modelId ?? 'tavro'}
      seedConfiguration={state?.seedConfiguration}
    />
  )
}

type Props = { deviceModelId: DeviceModelId; seedConfiguration: string | undefined }

function CompletionView({ deviceModelId, seedConfiguration }: Props) {
  const { t } = useTranslation()
  const { theme } = useTheme()
  const { productName } = getDeviceModel(deviceModelId)
  return (
    <main className="relative flex h-screen w-screen items-center justify-center overflow-hidden bg-base text-base">
      <TrackPage
        category={`Set up ${productName}`}
        name="Final step"
        flow={COMPANION_ANALYTICS_FLOW}
        seedConfiguration={seedConfiguration}
      />
      <div aria-hidden className="absolute inset-0 opacity-10">
        <AnimationPlayer
          data={getDeviceAnimation(deviceModelId, theme, 'onboardingSuccess')}
          loop
          autoplay={!getEnv('PLAYWRIGHT_RUN')}
          width="100%"
          height="100%"
          fit="cover"
          align={[0.5, 0.5]}
        />
      </div>
      <div className="relative flex flex-col items-center gap-32 text-center">
        <DeviceIllustration deviceId={deviceModelId} size={200} />
        <h1 className="w-[320px] heading-2-semi-bold text-balance">
          {t('syncOnboarding.companion.completion', { productName })}
        </h1>
      </div>
    </main>
  )
}
