import { useEffect, useState } from 'react'
import type { FirmwareUpdateContext } from '#device/firmware/firmware-update.ts'
import { getLatestFirmwareForDeviceInfo } from '#device/manager/manager-api.ts'
import { RawValue } from '#renderer/dev/raw-value.tsx'
import { lastSeenDeviceSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** What the wallet knows of the device that it saw last. */
export function FirmwareUpdaterDebugPanel() {
  const [isExpanded, setExpanded] = useState(true)
  const lastSeenDevice = useAppSelector(lastSeenDeviceSelector)
  const deviceInfo = lastSeenDevice?.deviceInfo
  const [latestFirmware, setLatestFirmware] = useState<FirmwareUpdateContext | null>(null)

  useEffect(() => {
    if (!deviceInfo) return
    let isLeft = false
    getLatestFirmwareForDeviceInfo(deviceInfo)
      .catch(() => null)
      .then(firmware => isLeft || setLatestFirmware(firmware))
    return () => {
      isLeft = true
    }
  }, [deviceInfo])
  useEffect(() => {
    console.info({ lastSeenDevice, latestFirmware })
  }, [lastSeenDevice, latestFirmware])

  return (
    <aside
      aria-label="Firmware updater"
      data-testid="firmware-overlay"
      className="fixed bottom-8 left-8 z-[9999] flex max-w-[360px] flex-col items-start rounded-sm bg-surface p-8 body-4 text-base"
    >
      <button
        type="button"
        aria-expanded={isExpanded}
        className="cursor-pointer outline-focus focus-visible:outline-2"
        onClick={() => setExpanded(!isExpanded)}
      >
        {isExpanded ? 'fw updater [ - ]' : 'u'}
      </button>
      {isExpanded && (
        <>
          <span>{latestFirmware && `Fw version available: ${latestFirmware.final.name}`}</span>
          <RawValue title="Last seen device" value={deviceInfo ?? { error: 'no device' }} />
        </>
      )}
    </aside>
  )
}
