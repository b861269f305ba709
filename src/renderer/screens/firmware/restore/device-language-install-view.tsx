import type { DeviceLanguage } from '#core/device-models/device-languages.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { CheckmarkCircle } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { installLanguageAction } from '#device/firmware/language-pack.ts'
import { DeviceActionContent } from '#renderer/shell/device-action/screens/host/device-action-content.tsx'
import { DevicePrompt } from '#renderer/shell/device-action/screens/prompts/device-prompt.tsx'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Props = { language: DeviceLanguage; onSuccess(): void; onError(error: Error): void }

/** Gives the connected device a language, once its user agrees there. */
export function DeviceLanguageInstallView({ language, onSuccess, onError }: Props) {
  const { t } = useTranslation()
  const device = useAppSelector(getCurrentDevice)
  const status = installLanguageAction.useHook(device, { language })
  if (status.languageRequested && device) {
    return (
      <>
        <DeviceBlocker />
        <DevicePrompt
          modelId={device.modelId}
          action="allowManager"
          title={t('deviceLocalization.allowLanguage', {
            language: t(`deviceLocalization.languages.${language}`),
          })}
        />
      </>
    )
  }
  return (
    <DeviceActionContent
      status={status}
      payload={installLanguageAction.mapResult(status)}
      Result={InstalledLanguage}
      onResult={onSuccess}
      onError={onError}
    />
  )
}

function InstalledLanguage({ installedLanguage }: { installedLanguage: DeviceLanguage }) {
  const { t } = useTranslation()
  const language = t(`deviceLocalization.languages.${installedLanguage}`)
  return (
    <StatusContent
      preset="spot"
      size="hug"
      spotProps={{ icon: CheckmarkCircle, appearance: 'success' }}
      title={t('deviceLocalization.languageInstalled', { language })}
    />
  )
}
