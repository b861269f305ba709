import { useState } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { ContrastResult } from '../contrast/contrast-chooser.tsx'
import { StepContainer, StepFooter } from '../flow/step-footer.tsx'
import { ANALYTICS_DRAWER, CustomImageStep, pageView, type StepProps } from '../picture-steps.ts'
import { CustomImageDeviceAction, isPictureRefusal } from './custom-image-device-action.tsx'

type Props = Omit<StepProps<void>, 'onError'> & {
  result: ContrastResult
  setStep(step: CustomImageStep): void
  onError?(error: Error): void
  onExit(): void
}

export function StepTransfer({ result, deviceModelId, setStep, onError, ...props }: Props) {
  const { t } = useTranslation()
  const device = useAppSelector(getCurrentDevice)
  const [error, setError] = useState<Error | null>(null)
  const [attempt, setAttempt] = useState(0)
  const [isBlocked, setBlocked] = useState(false)

  const chooseAnother = () => setStep(CustomImageStep.chooseImage)
  function retry() {
    setError(null)
    setAttempt(attempt + 1)
  }
  const drawer = ANALYTICS_DRAWER
  return (
    <StepContainer
      footer={
        error && (
          <StepFooter
            setStep={setStep}
            previous={{
              step: CustomImageStep.chooseContrast,
              label: t('common.back'),
              disabled: isBlocked,
              eventProperties: { button: 'Previous' },
            }}
            next={
              isPictureRefusal(error)
                ? {
                    label: t('customImage.steps.transfer.useAnotherPicture'),
                    onClick: chooseAnother,
                    eventProperties: { button: 'Upload another image', drawer },
                  }
                : {
                    label: t('common.retry'),
                    onClick: retry,
                    eventProperties: { button: 'Retry', drawer },
                  }
            }
          />
        )
      }
    >
      {error && <TrackPage category={`Error: ${error.name}`} {...pageView} />}
      <CustomImageDeviceAction
        key={attempt}
        device={device}
        deviceModelId={deviceModelId}
        hexImage={result.rawResult.hexData}
        source={result.previewResult.imageBase64DataUri}
        inlineRetry={false}
        blockNavigation={setBlocked}
        // A device that is back begins by itself.
        onStart={() => setError(null)}
        onResult={() => props.onResult()}
        onSkip={props.onExit}
        onTryAnotherImage={chooseAnother}
        onError={error => {
          setError(error)
          onError?.(error)
        }}
      />
    </StepContainer>
  )
}
