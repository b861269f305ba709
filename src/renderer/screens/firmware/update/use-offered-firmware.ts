import { useEffect, useState } from 'react'
import { FirmwareNotRecognized } from '#core/errors/device-errors.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import type { FirmwareUpdateContext } from '#device/firmware/firmware-update.ts'
import { getLatestFirmwareForDeviceInfo } from '#device/manager/manager-api.ts'

type Search = { firmware: FirmwareUpdateContext | null; error: Error | null }

/** What a device in the middle of an update waits for: the service offers the same update again. */
export function useOfferedFirmware(
  known: FirmwareUpdateContext | null,
  deviceInfo: DeviceInfo,
): Search & { retry(): void } {
  const [search, setSearch] = useState<Search>({ firmware: known, error: null })
  const isWanted = !search.firmware && !search.error
  useEffect(() => {
    if (!isWanted) return
    let isLeft = false
    getLatestFirmwareForDeviceInfo(deviceInfo)
      .then(firmware => {
        if (!firmware) throw new FirmwareNotRecognized()
        return { firmware, error: null }
      })
      .catch(thrown => ({ firmware: null, error: toError(thrown) }))
      .then(result => isLeft || setSearch(result))
    return () => {
      isLeft = true
    }
  }, [isWanted, deviceInfo])
  return { ...search, retry: () => setSearch({ firmware: null, error: null }) }
}
