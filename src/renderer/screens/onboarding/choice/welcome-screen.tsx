import { useNavigate } from 'react-router'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DeviceIllustration } from '#design/wallet/device-pictures/device-illustration.tsx'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { OnboardingTopBar } from '../pieces/onboarding-top-bar.tsx'

export function OnboardingWelcomeScreen() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const hasSettings = useWayTo('/settings') !== undefined
  return (
    <div className="flex min-h-screen flex-col">
      <TrackPage category="Onboarding" name="Start" />
      <OnboardingTopBar />
      <main className="flex grow flex-col items-center justify-center gap-32 p-40 text-center">
        <DeviceIllustration deviceId="pelloB" size={160} />
        <div className="flex flex-col gap-12">
          <h1 className="heading-1-semi-bold text-balance">
            {t('onboarding.screens.welcome.title')}
          </h1>
          <p className="w-560 max-w-full body-1 text-balance text-muted">
            {t('onboarding.screens.welcome.description')}
          </p>
        </div>
        <div className="flex gap-8">
          <ActionButton size="lg" onClick={() => navigate('/onboarding/select-device')}>
            {t('onboarding.screens.welcome.start')}
          </ActionButton>
          {hasSettings && (
            <ActionButton
              size="lg"
              appearance="gray"
              onClick={() => navigate('/onboarding/settings')}
            >
              {t('settings.title')}
            </ActionButton>
          )}
        </div>
      </main>
    </div>
  )
}
