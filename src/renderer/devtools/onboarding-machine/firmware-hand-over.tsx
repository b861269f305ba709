import { useEffect } from 'react'
import { useGetLatestAvailableFirmware } from '#device/firmware/use-latest-firmware.ts'
import { openFirmwareUpdate } from '#renderer/screens/firmware/open-firmware-update.tsx'
import { useKeepScreenAwake } from '#renderer/shell/bridge/use-keep-screen-awake.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

type Props = { device: Device; onClose(): void }

/** Looks for the firmware once more and hands the device to the updater. Drawn for one update. */
export function FirmwareHandOver({ device, onClose }: Props) {
  const { deviceId, deviceName } = device
  const { status, deviceInfo, firmwareUpdateContext } = useGetLatestAvailableFirmware({
    deviceId,
    deviceName,
    isHookEnabled: true,
  })
  useKeepScreenAwake(status === 'available-firmware')

  useEffect(() => {
    if (status === 'error' || status === 'no-available-firmware') return onClose()
    if (!deviceInfo || !firmwareUpdateContext) return
    openFirmwareUpdate({
      device,
      deviceInfo,
      firmware: firmwareUpdateContext,
      installed: [],
      withAppsToReinstall: false,
      onUnused: onClose,
      onDrawerClose: onClose,
    })
    return () => setDrawer()
  }, [status, deviceInfo, firmwareUpdateContext, device, onClose])
  return null
}
