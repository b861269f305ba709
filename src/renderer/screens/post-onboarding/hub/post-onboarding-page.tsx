import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { finishPostOnboarding } from '#core/post-onboarding/post-onboarding.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DeviceIllustration } from '#design/wallet/device-pictures/device-illustration.tsx'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { usePostOnboardingDialogSteps } from '../use-post-onboarding-dialog-steps.ts'
import { NextStepsList } from './next-steps-list.tsx'

/** What there is to do with a new device. The portfolio leads back here while something is left. */
export default function PostOnboardingPage() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  const { deviceModelId, steps, allStepsCompleted } = usePostOnboardingDialogSteps()
  const modelId = deviceModelId ?? 'tavro'

  useEffect(() => {
    dispatch(updateSettings({ hasRedirectedToPostOnboarding: true }))
  }, [dispatch])

  function leave() {
    if (allStepsCompleted) dispatch(finishPostOnboarding())
    void navigate('/')
  }

  return (
    <div className="mx-auto flex w-560 max-w-full flex-col items-center gap-32 py-24">
      <TrackPage category="Post-onboarding hub" deviceModelId={modelId} flow="post-onboarding" />
      <DeviceIllustration deviceId={modelId} size={120} />
      <div className="flex flex-col gap-8 text-center">
        <h1 className="heading-3 text-base">
          {t('postOnboarding.title', { productName: getDeviceModel(modelId).productName })}
        </h1>
        <p className="body-1 text-muted">{t('postOnboarding.description')}</p>
      </div>
      <div className="w-full">
        <NextStepsList steps={steps} />
      </div>
      <ActionButton appearance={allStepsCompleted ? 'base' : 'gray'} onClick={leave}>
        {t(allStepsCompleted ? 'postOnboarding.toPortfolio' : 'postOnboarding.later')}
      </ActionButton>
    </div>
  )
}
