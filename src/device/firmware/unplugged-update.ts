import { renderHook } from '@testing-library/react'
import { lastValueFrom } from 'rxjs'
import { expect, onTestFinished } from 'vitest'
import { startSandboxWithKit } from '../connect-app/sandbox-with-kit.ts'
import type { SelectedDevice } from '../connect-app/selected-device.ts'
import type { FirmwareUpdate } from '../manager/manager-protocol.ts'
import { firmwareUpdateDeviceAction } from './firmware-update.ts'
import { loadImageTask } from './load-picture.ts'

const selected: SelectedDevice = { deviceId: '', modelId: 'tavro', wired: true }
const firmware: FirmwareUpdate = {
  osu: { name: '2.3.0-osu', hash: 'ab' },
  final: { name: '2.3.0', bytes: 1 },
}
type State = ReturnType<typeof firmwareUpdateDeviceAction.useHook>

/** For tests: runs an update and pulls the plug as soon as a state is reached. */
export async function startUnpluggedUpdate(isReached: (state: State) => boolean) {
  const { device, stop } = await startSandboxWithKit()
  onTestFinished(stop)
  const answers = { answer: 'approve', after: 100 } as const
  device.configure({ model: 'tavro', firmware: '2.2.0', answers })
  const hexImage = 'f0'.repeat(128_000)
  const picture = { hexImage, padImage: false, deviceModelId: 'tavro' } as const
  await lastValueFrom(loadImageTask({ deviceId: '', ...picture }))

  let isPulled = false
  const { result, unmount } = renderHook(() => {
    const state = firmwareUpdateDeviceAction.useHook(selected, { firmware })
    if (!isPulled && isReached(state)) {
      isPulled = true
      device.unplug()
    }
    return state
  })
  onTestFinished(unmount)
  await expect.poll(() => isPulled).toBe(true)

  /** Its failure, or the new version if the picture is still there. */
  const readOutcome = (): string | undefined => {
    const update = firmwareUpdateDeviceAction.mapResult(result.current)
    if (!update) return result.current.error?.name
    return update.CLSBackup === hexImage ? update.updatedDeviceInfo.version : 'the picture is lost'
  }
  return { device, result, readOutcome }
}

export const isRestarting = (wanted: number) => {
  let restarts = 0
  let before = ''
  return ({ step }: State) => {
    if (step === 'restarting' && before !== step) restarts += 1
    before = step
    return restarts === wanted
  }
}

export const isTransferring = (wanted: number) => {
  const hasRestarted = isRestarting(wanted - 1)
  return (state: State) => hasRestarted(state) && state.step === 'transfer' && state.progress > 0.3
}
