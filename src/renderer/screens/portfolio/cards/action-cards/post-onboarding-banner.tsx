import { track } from '#core/analytics/track.ts'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import {
  usePostOnboardingDependencies,
  usePostOnboardingStatus,
} from '#core/post-onboarding/use-post-onboarding.tsx'
import { DeviceIllustration } from '#design/wallet/device-pictures/device-illustration.tsx'
import { ActionCard } from './action-card.tsx'

/** Leads to what there is to do with a new device; shows nothing while no page lists it. */
export function PostOnboardingBanner() {
  const { t } = useTranslation()
  const { deviceModelId } = usePostOnboardingStatus()
  const { navigateToPostOnboardingHub } = usePostOnboardingDependencies()
  if (!navigateToPostOnboardingHub) return null
  const { productName } = getDeviceModel(deviceModelId ?? 'tavro')

  function open() {
    void track('button_clicked2', { button: 'What’s next for your device', deviceModelId })
    navigateToPostOnboardingHub?.()
  }

  return (
    <ActionCard
      leftContent={deviceModelId && <DeviceIllustration deviceId={deviceModelId} size={64} />}
      title={t('postOnboarding.postOnboardingBanner.title', { productName })}
      description={t('postOnboarding.postOnboardingBanner.description')}
      actions={{
        primary: { label: t('postOnboarding.postOnboardingBanner.link'), action: open },
      }}
    />
  )
}
