import { useEffect, useEffectEvent, useState } from 'react'
import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DASHBOARD_NAME } from '#device/commands/app-and-version.ts'
import { connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { chooseConnectAppExec } from '#renderer/shell/device-action/adapters/choose-executor.ts'
import { DeviceActionContent } from '#renderer/shell/device-action/screens/host/device-action-content.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { OnboardingAppInstallCancelled, OnboardingAppInstallLocked } from './app-install-panels.tsx'

/** Most people begin with them. */
const DEFAULT_APPS = ['Bitcoin', 'Ethereum']

type Props = {
  device: Device | null
  /** Its apps are installed in the place of the default ones. */
  deviceToRestore?: { modelId: DeviceModelId; apps: { name: string }[] } | undefined
  setHeaderLoader?(isLoading: boolean): void
  /** Also when the user wants no apps now. */
  onComplete(): void
  onError?(error: Error): void
}

/** Gives a device that is set up its first apps. */
export function InstallSetOfAppsStep(props: Props) {
  const { deviceToRestore, onComplete } = props
  const { t } = useTranslation()
  const [isStarted, setStarted] = useState(false)
  const appNames = deviceToRestore?.apps.map(({ name }) => name) ?? DEFAULT_APPS
  if (isStarted) return <RunningInstallation {...props} appNames={appNames} />
  return (
    <div className="flex flex-col gap-16">
      <p className="body-2 text-muted">
        {t('onboardingAppInstall.description', { apps: appNames.join(', ') })}
      </p>
      <div className="flex gap-12">
        <ActionButton isFull appearance="gray" onClick={onComplete}>
          {t('onboardingAppInstall.later')}
        </ActionButton>
        <ActionButton isFull onClick={() => setStarted(true)}>
          {t('onboardingAppInstall.install')}
        </ActionButton>
      </div>
    </div>
  )
}

function RunningInstallation({
  device,
  appNames,
  setHeaderLoader,
  onComplete,
  onError,
}: Props & { appNames: string[] }) {
  const { t } = useTranslation()
  const [action] = useState(() => connectAppAction(chooseConnectAppExec()))
  const request = {
    appName: DASHBOARD_NAME,
    dependencies: appNames.map(appName => ({ appName })),
    allowPartialDependencies: true,
  }
  const status = action.useHook(device, request)
  const [isLockSeen, setLockSeen] = useState(false)
  const tellLoading = useEffectEvent((isLoading: boolean) => setHeaderLoader?.(isLoading))
  const isLoading = !status.error
  useEffect(() => {
    tellLoading(isLoading)
    return () => tellLoading(false)
  }, [isLoading])

  const isRefused = isErrorNamed(status.error, 'UserRefusedAllowManager', 'UserRefusedOnDevice')
  const [atStart] = useState(device)
  const { modelId = 'tavro' } = device ?? atStart ?? {}
  const { productName } = getDeviceModel(modelId)
  return (
    <>
      {!isRefused && (
        <DeviceActionContent
          status={status}
          request={request}
          payload={action.mapResult(status)}
          onResult={onComplete}
          onError={onError}
          overridesPreferredDeviceModel={modelId}
        />
      )}
      {status.error && !isRefused && (
        <ActionButton isFull appearance="gray" onClick={onComplete}>
          {t('onboardingAppInstall.later')}
        </ActionButton>
      )}
      <OnboardingAppInstallCancelled
        isOpen={isRefused}
        productName={productName}
        onRetry={status.onRetry}
        onSkip={onComplete}
      />
      <OnboardingAppInstallLocked
        isOpen={status.isLocked && !isLockSeen}
        productName={productName}
        onClose={() => setLockSeen(true)}
      />
    </>
  )
}
