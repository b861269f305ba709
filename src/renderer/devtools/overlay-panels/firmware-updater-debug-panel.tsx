import { useEffect, useState } from 'react'
import type { FirmwareUpdateContext } from '#device/firmware/firmware-update.ts'
import { getLatestFirmwareForDeviceInfo } from '#device/manager/manager-api.ts'
import { lastSeenDeviceSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { DebugOverlayStyles } from './debug-overlay-styles.tsx'

const { Strip, Item, Badge, Text } = DebugOverlayStyles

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
    <Strip>
      <Item label="Firmware updater">
        <Badge aria-expanded={isExpanded} onClick={() => setExpanded(!isExpanded)}>
          {isExpanded ? 'fw updater [ - ]' : 'u'}
        </Badge>
        {isExpanded && (
          <>
            {latestFirmware && (
              <span className="flex gap-4">
                Fw version available: <Text>{latestFirmware.final.name}</Text>
              </span>
            )}
            <pre className="max-h-[260px] overflow-auto whitespace-pre-wrap">
              {JSON.stringify(deviceInfo ?? { error: 'no device' }, null, 2)}
            </pre>
          </>
        )}
      </Item>
    </Strip>
  )
}
