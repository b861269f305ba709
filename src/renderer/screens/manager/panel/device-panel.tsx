import { isCustomLockScreenSupported } from '#core/device-models/lock-screen-specs.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Picture } from '#design/norva/icons/icon-set.tsx'
import { DeviceIllustration } from '#design/wallet/device-pictures/device-illustration.tsx'
import type { AppManagerState } from '#device/manager/app-manager-state.ts'
import type { AppStorageDistribution } from '#device/manager/app-storage.ts'
import { CustomLockScreenDrawer } from '#renderer/screens/custom-lock-screen/custom-lock-screen-drawer.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import type { ManagerDashboardProps } from '../page/manager-dashboard.tsx'
import { DeviceNameButton } from './device-name-button.tsx'
import { DeviceStorageBar } from './device-storage-bar.tsx'
import { DeviceStorageSummary } from './device-storage-summary.tsx'

type Props = Pick<
  ManagerDashboardProps,
  'device' | 'deviceInfo' | 'result' | 'onRefreshDeviceInfo'
> & {
  state: AppManagerState
  distribution: AppStorageDistribution
  /** Apps are on their way. */
  isBusy: boolean
  onPictureChange(): void
}

/** Which device it is, and how full. */
export function DevicePanel(props: Props) {
  const { device, deviceInfo, result, state, distribution, isBusy } = props
  const { t } = useTranslation()
  const { deviceModel, deviceName } = result
  const storage = {
    deviceModel,
    deviceInfo,
    distribution,
    // The service does not know what it is.
    isIncomplete: state.installed.some(({ name }) => !name),
  }
  return (
    <section className="flex items-center gap-24 rounded-lg bg-surface p-24">
      <DeviceIllustration deviceId={device.modelId} size={128} className="shrink-0" />
      <div className="flex min-w-0 grow flex-col gap-20">
        <div className="flex flex-wrap items-center justify-between gap-12">
          <div className="flex min-w-0 flex-col gap-4">
            <DeviceNameButton
              device={device}
              deviceName={deviceName}
              deviceInfo={deviceInfo}
              disabled={isBusy}
              onRefreshDeviceInfo={props.onRefreshDeviceInfo}
            />
            <p className="body-3 text-muted">
              {t('manager.firmwareVersion', { version: deviceInfo.version })}
            </p>
          </div>
          <LockScreenButton {...props} />
        </div>
        <DeviceStorageSummary {...storage} />
        <DeviceStorageBar
          {...storage}
          installQueue={state.installQueue}
          uninstallQueue={state.uninstallQueue}
        />
      </div>
    </section>
  )
}

function LockScreenButton(props: Props) {
  const { device, distribution, isBusy, onPictureChange } = props
  const { t } = useTranslation()
  const { modelId } = device
  if (!isCustomLockScreenSupported(modelId)) return null
  const hasCustomLockScreen = distribution.customImageBlocks > 0

  const open = () =>
    setDrawer(
      CustomLockScreenDrawer,
      {
        deviceModelId: modelId,
        hasCustomLockScreen,
        setHasCustomLockScreen: onPictureChange,
      },
      { preventBackdropClick: true },
    )
  return (
    <ActionButton size="sm" appearance="gray" icon={Picture} disabled={isBusy} onClick={open}>
      {t(hasCustomLockScreen ? 'manager.picture.change' : 'manager.picture.set')}
    </ActionButton>
  )
}
