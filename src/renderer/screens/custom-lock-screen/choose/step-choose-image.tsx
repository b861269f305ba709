import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Trash } from '#design/norva/icons/icon-set.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { DeviceAnimation } from '#renderer/shell/device-action/screens/prompts/device-animation.tsx'
import { StepContainer } from '../flow/step-footer.tsx'
import {
  ANALYTICS_DRAWER,
  type ImportedPicture,
  pageView,
  type StepProps,
} from '../picture-steps.ts'
import { ImportImageButton } from './import-image-button.tsx'

type Props = StepProps<ImportedPicture> & {
  loading: boolean
  setLoading(isLoading: boolean): void
  hasCustomLockScreen?: boolean
  onClickRemoveCustomImage(): void
}

export function StepChooseImage(props: Props) {
  const { loading, deviceModelId, hasCustomLockScreen, onClickRemoveCustomImage } = props
  const { t } = useTranslation()
  const { productName } = getDeviceModel(deviceModelId)
  return (
    <StepContainer>
      <TrackPage category="Choose an image to set as your device lockscreen" {...pageView} />
      {loading ? (
        <LoadingSpinner size={40} />
      ) : (
        <>
          <DeviceAnimation modelId={deviceModelId} action="choosePicture" />
          <p className="w-400 max-w-full text-center text-balance body-1 text-muted">
            {t('customImage.steps.choose.description', { productName })}
          </p>
          <ImportImageButton {...props} onClick={reportChoice} />
          {hasCustomLockScreen && (
            <ActionButton appearance="red" icon={Trash} onClick={() => onClickRemoveCustomImage()}>
              {t('removeCurrentPicture.cta')}
            </ActionButton>
          )}
        </>
      )}
    </StepContainer>
  )
}

function reportChoice() {
  const button = 'Choose from my picture gallery'
  void track('button_clicked2', { drawer: ANALYTICS_DRAWER, button })
}
