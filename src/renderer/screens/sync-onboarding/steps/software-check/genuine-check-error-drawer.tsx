import { useNavigate } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { getEnv } from '#core/env/env.ts'
import { toError } from '#core/errors/typed-error.ts'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { toWalletError } from '#device/device-actions/wallet-error.ts'
import { FirmwareStepLayout } from '#renderer/screens/firmware/firmware-step-layout.tsx'
import { DeviceActionErrorScreen } from '#renderer/shell/device-action/screens/errors/device-action-error-screen.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { DEVICE_SETUP } from '#renderer/shell/routes/device-pages.ts'

/** The device kit's own errors have a tag in place of a name. */
export type GenuineCheckError = { name?: string; message?: string; _tag?: string }

type Props = {
  error: GenuineCheckError
  onClickRetry(): void
  /** Whether Escape closes the drawer. */
  closeable?: boolean
}

const root = 'syncOnboarding.manual.softwareCheckContent.genuineCheckErrorDrawer'

export function GenuineCheckErrorDrawer({ error, onClickRetry, closeable = false }: Props) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const isUnknown = isDeviceUnknown(error)
  const drawer = nameForAnalytics(error)

  function leaveFor(path: string, button: string) {
    void track('button_clicked2', { button, drawer })
    setDrawer()
    void navigate(path)
  }
  function retry() {
    void track('button_clicked2', { button: 'Retry', drawer })
    onClickRetry()
  }
  return (
    <FirmwareStepLayout
      cancelLabel={t(`${root}.quitSetupCTA`)}
      onCancel={() => leaveFor(DEVICE_SETUP, 'Quit setup')}
      continueLabel={t(isUnknown ? `${root}.goToSettingsCTA` : 'common.tryAgain')}
      onContinue={isUnknown ? () => leaveFor('/settings/experimental', 'Go to settings') : retry}
    >
      <TrackPage category={drawer} type="drawer" refreshSource={false} />
      {!closeable && <DeviceBlocker />}
      {isUnknown ? (
        <StatusContent
          preset="spot"
          size="hug"
          spotProps={{ icon: Warning, appearance: 'warning' }}
          title={t(`${root}.notFoundEntityError.title`)}
          description={t(`${root}.notFoundEntityError.description`, {
            providerNumber: getEnv('FORCE_PROVIDER'),
          })}
        />
      ) : (
        <DeviceActionErrorScreen
          error={toShownError(error)}
          Icon={uiIcons.WarningMedium}
          iconColor="warning.c70"
        />
      )}
    </FirmwareStepLayout>
  )
}

/** The chosen provider does not have this device. */
const isDeviceUnknown = ({ name, message }: GenuineCheckError) =>
  message === 'not found entity' || name === 'FirmwareNotRecognized'

export function nameForAnalytics(error: GenuineCheckError): string {
  if (isDeviceUnknown(error)) return "Error: couldn't check if the device was genuine"
  return `Error: ${error.name || error._tag}`
}

function toShownError(error: GenuineCheckError): Error {
  const { name, message } = error
  if (error instanceof Error || !name) return toError(toWalletError(error))
  return Object.assign(new Error(message), { name })
}
