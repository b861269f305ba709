import { useEffect } from 'react'
import { firmwareUpdateNeedsLegacyUmbraResetInstructions } from '#device/firmware/firmware-identifier.ts'
import { useGetLatestAvailableFirmware } from '#device/firmware/use-latest-firmware.ts'
import { FirmwareUpdateDrawer } from '#renderer/screens/firmware/firmware-update-drawer.tsx'
import { getFirstStep } from '#renderer/screens/firmware/open-firmware-update.tsx'
import { useKeepScreenAwake } from '#renderer/shell/bridge/use-keep-screen-awake.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

type Props = { device: Device; onClose(): void }

/** Looks for the firmware once more and hands the device to the updater. Drawn for one update. */
export function FirmwareHandOver({ device, onClose }: Props) {
  const { deviceId, deviceName, modelId } = device
  const { status, deviceInfo, firmwareUpdateContext } = useGetLatestAvailableFirmware({
    deviceId,
    deviceName,
    isHookEnabled: true,
  })
  useKeepScreenAwake(status === 'available-firmware')

  useEffect(() => {
    if (status === 'error' || status === 'no-available-firmware') return onClose()
    if (!deviceInfo || !firmwareUpdateContext) return
    let isOver = false
    function end() {
      if (isOver) return
      isOver = true
      setDrawer()
      onClose()
    }
    setDrawer(
      FirmwareUpdateDrawer,
      {
        device,
        deviceInfo,
        deviceModelId: modelId,
        firmware: firmwareUpdateContext,
        stepId: getFirstStep(deviceInfo),
        withResetStep: firmwareUpdateNeedsLegacyUmbraResetInstructions(deviceInfo, modelId),
        withAppsToReinstall: false,
        installed: [],
        onDrawerClose: end,
      },
      { preventBackdropClick: true, forceDisableFocusTrap: true, onRequestClose: end },
    )
    return () => {
      if (!isOver) setDrawer()
      isOver = true
    }
  }, [status, deviceInfo, firmwareUpdateContext, device, modelId, onClose])
  return null
}
