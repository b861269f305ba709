import type { ReactNode } from 'react'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DeviceIllustration } from '#design/wallet/device-pictures/device-illustration.tsx'

type Props = {
  deviceModelId: DeviceModelId
  titleWording?: ReactNode
  descriptionWording: ReactNode
  /** False where the buttons stand elsewhere. */
  showActions?: boolean
  onSkip?(): void
  onConfirm?(): void
}

/** Offers to let the device speak the language of the app. */
export function ChangeDeviceLanguagePrompt(props: Props) {
  const { deviceModelId, titleWording, descriptionWording, showActions = true } = props
  const { t } = useTranslation()
  return (
    <div className="flex w-full flex-col items-center gap-24 text-center">
      <DeviceIllustration deviceId={deviceModelId} width={251} height={200} />
      {titleWording && (
        <h3 className="heading-4-semi-bold text-balance text-base">{titleWording}</h3>
      )}
      <p className="body-2 text-balance text-muted">{descriptionWording}</p>
      {showActions && (
        <div className="flex w-full justify-end gap-12 border-t border-muted-subtle pt-16">
          <ActionButton appearance="gray" onClick={() => props.onSkip?.()}>
            {t('deviceLocalization.dontChangeLanguage')}
          </ActionButton>
          <ActionButton onClick={() => props.onConfirm?.()}>
            {t('deviceLocalization.changeLanguage')}
          </ActionButton>
        </div>
      )}
    </div>
  )
}
