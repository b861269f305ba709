import { useEffect, useEffectEvent } from 'react'
import { track } from '#core/analytics/track.ts'
import { Track } from '#core/analytics/track-components.tsx'
import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { WaitingView } from '#renderer/shell/device-action/screens/prompts/waiting-view.tsx'
import { LANGUAGES } from '#renderer/shell/i18n/languages.ts'
import { languageSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { FirmwareStepLayout } from '../firmware-step-layout.tsx'
import { ChangeDeviceLanguagePrompt } from './change-device-language-prompt.tsx'
import { DeviceLanguageInstallView } from './device-language-install-view.tsx'
import { planLanguage } from './plan-language.ts'
import { useAvailableLanguagesForDevice } from './use-available-languages-for-device.ts'

type Props = {
  deviceModelId: DeviceModelId
  /** Before the update and after it. */
  deviceInfo: DeviceInfo
  updatedDeviceInfo: DeviceInfo
  /** The user wants the device to speak the language of the app. */
  confirmedPrompt: boolean
  onConfirm(): void
  onDone(): void
  onError(error: Error): void
}

/** Lets the device speak as before, or in the app's language if only the new firmware can. */
export function RestoreLanguageStep(props: Props) {
  const { deviceModelId, deviceInfo, updatedDeviceInfo, confirmedPrompt } = props
  const { onConfirm, onDone, onError } = props
  const { t } = useTranslation()
  const old = useAvailableLanguagesForDevice(deviceInfo)
  const current = useAvailableLanguagesForDevice(updatedDeviceInfo)
  const appLanguage = LANGUAGES[useAppSelector(languageSelector)]
  const plan =
    old.loaded && current.loaded
      ? planLanguage({
          appLanguage,
          before: deviceInfo,
          after: updatedDeviceInfo,
          // Nothing is called new when nobody knows what there was.
          oldLanguages: (old.error ? current : old).availableLanguages,
          newLanguages: current.availableLanguages,
          confirmedPrompt,
        })
      : undefined

  const finish = useEffectEvent(onDone)
  const hasNothingToDo = plan?.type === 'nothing'
  useEffect(() => {
    if (hasNothingToDo) finish()
  }, [hasNothingToDo])

  if (!plan || plan.type === 'nothing') return <WaitingView />
  const { language } = plan
  if (plan.type === 'ask') {
    return (
      <FirmwareStepLayout
        cancelLabel={t('common.cancel')}
        onCancel={onDone}
        continueLabel={t('deviceLocalization.changeLanguage')}
        onContinue={onConfirm}
      >
        <ChangeDeviceLanguagePrompt
          deviceModelId={deviceModelId}
          showActions={false}
          descriptionWording={t('deviceLocalization.firmwareUpdatePrompt.description', {
            language: t(`deviceLocalization.languages.${language}`),
            deviceName: getDeviceModel(deviceModelId).productName,
          })}
        />
      </FirmwareStepLayout>
    )
  }
  return (
    <FirmwareStepLayout>
      <Track
        onMount
        event={
          plan.type === 'install-new'
            ? 'Page Manager FwUpdatePromptLanguageToMatchKova'
            : 'Page Manager FwUpdateReinstallLanguage'
        }
      />
      <DeviceLanguageInstallView
        language={language}
        onError={onError}
        onSuccess={() => {
          void track('Page Manager FwUpdateLanguageInstalled', { selectedLanguage: language })
          onDone()
        }}
      />
    </FirmwareStepLayout>
  )
}
