import { Navigate, useNavigate } from 'react-router'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { isFeatureSupportedOnDevice } from '#core/post-onboarding/use-restova-links.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { CloudUpload, Link, Note, SparksFill } from '#design/norva/icons/icon-set.tsx'
import { OnboardingUseCase } from '#design/wallet/device-pictures/onboarding-use-case.ts'
import { useOnboardingContext } from '../container/onboarding-context.ts'
import { OnboardingOptionCard } from '../pieces/onboarding-option-card.tsx'
import { OnboardingTopBar } from '../pieces/onboarding-top-bar.tsx'

const { setupDevice, connectDevice, recoveryPhrase, restova } = OnboardingUseCase

const options: { useCase: OnboardingUseCase; icon: Icon }[] = [
  { useCase: setupDevice, icon: SparksFill },
  { useCase: recoveryPhrase, icon: Note },
  { useCase: restova, icon: CloudUpload },
  { useCase: connectDevice, icon: Link },
]

type Props = {
  setUseCase(useCase: OnboardingUseCase): void
  setOpenedPedagogyModal(isOpen: boolean): void
}

export function SelectUseCaseScreen({ setUseCase, setOpenedPedagogyModal }: Props) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { deviceModelId } = useOnboardingContext()
  const hasRestova = isFeatureSupportedOnDevice(useFeature('restovaServicesDesktop'), deviceModelId)
  if (!deviceModelId) return <Navigate to="/onboarding/select-device" replace />

  function choose(useCase: OnboardingUseCase) {
    setUseCase(useCase)
    void navigate(`/onboarding/${useCase}`)
  }

  return (
    <div className="flex min-h-screen flex-col">
      <TrackPage category="Onboarding" name="Use case" deviceModelId={deviceModelId} />
      <OnboardingTopBar onClickPrevious={() => navigate('/onboarding/select-device')} />
      <main className="flex grow flex-col items-center justify-center gap-40 px-40 pb-80">
        <h1 className="text-center heading-2-semi-bold text-balance">
          {t('onboarding.screens.selectUseCase.title', getDeviceModel(deviceModelId))}
        </h1>
        <div className="flex w-full justify-center gap-16">
          {options
            .filter(({ useCase }) => useCase !== restova || hasRestova)
            .map(({ useCase, icon }) => (
              <OnboardingOptionCard
                key={useCase}
                id={useCase}
                icon={icon}
                title={t(`onboarding.screens.selectUseCase.${useCase}.title`)}
                description={t(`onboarding.screens.selectUseCase.${useCase}.description`)}
                onClick={() => choose(useCase)}
              />
            ))}
        </div>
        <ActionButton
          size="sm"
          appearance="no-background"
          onClick={() => setOpenedPedagogyModal(true)}
        >
          {t('onboarding.screens.selectUseCase.howItWorks')}
        </ActionButton>
      </main>
    </div>
  )
}
