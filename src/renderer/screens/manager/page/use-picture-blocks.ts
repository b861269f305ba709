import { useState } from 'react'
import { from, lastValueFrom } from 'rxjs'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { log } from '#core/log/log.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import { getCustomImageSize } from '#device/firmware/lock-screen-picture.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

/** The room that the lock-screen picture takes, and what reads it anew. */
export function usePictureBlocks(
  { deviceId, modelId }: Device,
  { version }: DeviceInfo,
  initial: number,
): [blocks: number, refresh: () => void] {
  const [blocks, setBlocks] = useState(initial)
  async function refresh() {
    try {
      const bytes = await lastValueFrom(
        withDevice(deviceId)(transport => from(getCustomImageSize(transport))),
      )
      setBlocks(Math.ceil(bytes / getDeviceModel(modelId).getBlockSize(version)))
    } catch (error) {
      log('manager', 'the size of the lock-screen picture could not be read', error)
    }
  }
  return [blocks, () => void refresh()]
}
