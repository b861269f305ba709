import { useState } from 'react'
import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { track } from '#core/analytics/track.ts'
import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { FirmwareStepLayout } from '#renderer/screens/firmware/firmware-step-layout.tsx'
import { ChangeDeviceLanguagePrompt } from '#renderer/screens/firmware/restore/change-device-language-prompt.tsx'
import { DeviceLanguageInstallView } from '#renderer/screens/firmware/restore/device-language-install-view.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { LANGUAGES, type LanguageId } from '#renderer/shell/i18n/languages.ts'

type Props = {
  /** Of the app. */
  currentLanguage: LanguageId
  /** The first words of the events' names. */
  analyticsContext: string
  deviceModelInfo?: { modelId: DeviceModelId } | null | undefined
  onClose(): void
  onSuccess(): void
  onError(error: Error): void
  analyticsPayload?: AnalyticsProperties
}

type Step = 'question' | 'installing' | 'installed'

/** Offers to let a new device speak the language of the app. */
export function DeviceLanguageInstallStep(props: Props) {
  const { currentLanguage, analyticsContext, deviceModelInfo, analyticsPayload = {} } = props
  const { t } = useTranslation()
  const [step, setStep] = useState<Step>('question')
  const selectedLanguage = LANGUAGES[currentLanguage].deviceSupport?.label
  const language = selectedLanguage ?? 'english'
  const deviceModelId = deviceModelInfo?.modelId ?? 'pelloC'
  const wording = {
    deviceName: getDeviceModel(deviceModelId).productName,
    language: t(`deviceLocalization.languages.${language}`),
  }
  const report = (event: string, details: AnalyticsProperties | Error) =>
    void track(`${analyticsContext} ${event}`, details)

  function close() {
    setDrawer()
    props.onClose()
  }
  function install() {
    report('LanguageInstallTriggered', { selectedLanguage })
    setStep('installing')
  }
  function succeed() {
    props.onSuccess()
    report('LanguageInstalled', { selectedLanguage })
    setStep('installed')
  }
  function fail(error: Error) {
    props.onError(error)
    report('LanguageInstallError', error)
    void track('User refused languageInstall on device', {
      ...analyticsPayload,
      platform: 'ZVK',
      flow: 'SyncOnboarding',
    })
  }
  return (
    <FirmwareStepLayout
      continueLabel={t('common.close')}
      onContinue={step === 'installed' ? close : undefined}
    >
      <h2 className="heading-4-semi-bold text-base">{t('deviceLocalization.deviceLanguage')}</h2>
      {step === 'question' ? (
        <ChangeDeviceLanguagePrompt
          deviceModelId={deviceModelId}
          titleWording={t('deviceLocalization.changeDeviceLanguagePrompt.title', wording)}
          descriptionWording={t(
            'deviceLocalization.changeDeviceLanguagePrompt.description',
            wording,
          )}
          onSkip={close}
          onConfirm={install}
        />
      ) : (
        <DeviceLanguageInstallView language={language} onSuccess={succeed} onError={fail} />
      )}
    </FirmwareStepLayout>
  )
}
