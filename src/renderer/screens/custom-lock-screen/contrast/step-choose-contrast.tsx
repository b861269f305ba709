import { useState } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { StepContainer, StepFooter } from '../flow/step-footer.tsx'
import { type CroppedImage, CustomImageStep, pageView, type StepProps } from '../picture-steps.ts'
import { ContrastChooser, type ContrastResult } from './contrast-chooser.tsx'
import type { DitheringConfig } from './dither-picture.ts'

type Props = StepProps<ContrastResult> & {
  src: CroppedImage
  setStep(step: CustomImageStep): void
}

export function StepChooseContrast({ setStep, ...props }: Props) {
  const { t } = useTranslation()
  const [isLoading, setLoading] = useState(true)
  const [config, setConfig] = useState<DitheringConfig>()
  return (
    <StepContainer
      footer={
        <StepFooter
          setStep={setStep}
          previous={{ step: CustomImageStep.adjustImage, label: t('common.back') }}
          next={{
            step: CustomImageStep.transferImage,
            label: t('customImage.steps.contrast.confirmContrast'),
            loading: isLoading,
            disabled: isLoading,
            eventProperties: {
              button: 'Confirm contrast',
              ...(config && {
                contrast: config.contrastValue,
                ditheringAlgorithm: config.ditheringAlgorithm,
              }),
            },
          }}
        />
      }
    >
      <TrackPage category="Choose contrast" {...pageView} />
      <ContrastChooser {...props} setLoading={setLoading} onDitheringConfigChanged={setConfig} />
    </StepContainer>
  )
}
