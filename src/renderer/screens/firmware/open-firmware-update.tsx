import { useTranslation } from '#core/display/use-translation.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { getDeviceMode } from '#device/firmware/device-restart.ts'
import { firmwareUpdateNeedsLegacyUmbraResetInstructions } from '#device/firmware/firmware-identifier.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import {
  type FirmwareStepId,
  FirmwareUpdateDrawer,
  type FirmwareUpdateDrawerProps,
} from './firmware-update-drawer.tsx'
import { pauseUpdate } from './unfinished-update.ts'

type Request = Pick<
  FirmwareUpdateDrawerProps,
  'firmware' | 'deviceInfo' | 'device' | 'installed' | 'onDrawerClose'
> &
  Partial<FirmwareUpdateDrawerProps> & {
    /** The user has left before anything began. */
    onUnused?(): void
  }

/** Opens the drawer of the firmware update. A device in the middle of one goes on there. */
export function openFirmwareUpdate({ onDrawerClose, onUnused, ...request }: Request): void {
  const { device, deviceInfo } = request
  const stepId = request.stepId ?? getFirstStep(deviceInfo)
  let hasBegun = stepId !== 'disclaimer'
  function leave(appsToBeReinstalled?: boolean) {
    if (!hasBegun) {
      setDrawer()
      return onUnused?.()
    }
    pauseUpdate(device.modelId, request.lastingId ?? null)
    onDrawerClose(appsToBeReinstalled)
  }
  setDrawer(
    FirmwareUpdateDrawer,
    {
      deviceModelId: device.modelId,
      withResetStep: firmwareUpdateNeedsLegacyUmbraResetInstructions(deviceInfo, device.modelId),
      withAppsToReinstall: true,
      ...request,
      stepId,
      onDrawerClose: leave,
      onUpdateStart: () => {
        hasBegun = true
      },
    },
    { title: <Title />, preventBackdropClick: true, onRequestClose: () => leave() },
  )
}

const getFirstStep = (deviceInfo: DeviceInfo): FirmwareStepId =>
  getDeviceMode(deviceInfo) === 'system' ? 'disclaimer' : 'update'

const Title = () => useTranslation().t('manager.firmware.title')
