import { type ReactNode, useState } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getCropDimensions } from '#core/device-models/lock-screen-specs.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { StepContainer, StepFooter } from '../flow/step-footer.tsx'
import {
  type CroppedImage,
  CustomImageStep,
  type ImportedPicture,
  pageView,
  type StepProps,
} from '../picture-steps.ts'
import { type CropParams, ImageCropper } from './image-cropper.tsx'

type Props = StepProps<CroppedImage> & {
  src: ImportedPicture
  initialCropParams?: CropParams | undefined
  setCropParams(params: CropParams): void
  setStep(step: CustomImageStep): void
  deviceModelPicker?: ReactNode
}

export function StepAdjustImage({ src, setStep, deviceModelPicker, ...props }: Props) {
  const { t } = useTranslation()
  const [isLoading, setLoading] = useState(true)
  return (
    <StepContainer
      footer={
        <StepFooter
          setStep={setStep}
          previous={{ step: CustomImageStep.chooseImage, label: t('common.back') }}
          next={{
            step: CustomImageStep.chooseContrast,
            label: t('customImage.steps.adjust.confirmCrop'),
            loading: isLoading,
            disabled: isLoading,
          }}
        />
      }
    >
      <TrackPage category="Preview of the lockscreen picture" {...pageView} />
      <p className="text-center text-balance body-2 text-muted">
        {t('customImage.steps.adjust.description')}
      </p>
      <ImageCropper
        {...props}
        {...src}
        key={props.deviceModelId}
        targetDimensions={getCropDimensions(props.deviceModelId)}
        setLoading={setLoading}
      >
        {deviceModelPicker}
      </ImageCropper>
    </StepContainer>
  )
}
