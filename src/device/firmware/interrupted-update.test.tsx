// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { lastValueFrom } from 'rxjs'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { delay } from '#core/async/retry.ts'
import { type SandboxWithKit, startSandboxWithKit } from '../connect-app/sandbox-with-kit.ts'
import type { SelectedDevice } from '../connect-app/selected-device.ts'
import type { FirmwareUpdate } from '../manager/manager-protocol.ts'
import { firmwareUpdateDeviceAction } from './firmware-update.ts'
import { loadImageTask } from './load-picture.ts'

let bench: SandboxWithKit
beforeEach(async () => {
  bench = await startSandboxWithKit()
  const answers = { answer: 'approve', after: 100 } as const
  bench.device.configure({ model: 'tavro', firmware: '2.2.0', answers })
})
afterEach(() => bench.stop())

const selected: SelectedDevice = { deviceId: '', modelId: 'tavro', wired: true }
const firmware: FirmwareUpdate = {
  osu: { name: '2.3.0-osu', hash: 'ab' },
  final: { name: '2.3.0', bytes: 1 },
}
type State = ReturnType<typeof firmwareUpdateDeviceAction.useHook>

/** Runs an update and pulls the plug as soon as a state is reached. */
async function updateAndUnplug(isReached: (state: State) => boolean) {
  const hexImage = 'f0'.repeat(128_000)
  const picture = { hexImage, padImage: false, deviceModelId: 'tavro' } as const
  await lastValueFrom(loadImageTask({ deviceId: '', ...picture }))

  let isPulled = false
  const hook = renderHook(() => {
    const state = firmwareUpdateDeviceAction.useHook(selected, { firmware })
    if (!isPulled && isReached(state)) {
      isPulled = true
      bench.device.unplug()
    }
    return state
  })
  await expect.poll(() => isPulled).toBe(true)
  return { hook, hexImage }
}

/** What became of the update: its failure, or the new version if the picture is still there. */
function outcomeOf({ current }: { current: State }, picture: string): string | undefined {
  const result = firmwareUpdateDeviceAction.mapResult(current)
  if (!result) return current.error?.name
  return result.CLSBackup === picture ? result.updatedDeviceInfo.version : 'the picture is lost'
}

let restarts = 0
const isRestarting = (wanted: number) => {
  restarts = 0
  let before = ''
  return ({ step }: State) => {
    if (step === 'restarting' && before !== step) restarts += 1
    before = step
    return restarts === wanted
  }
}
const isTransferring = (wanted: number) => {
  const hasRestarted = isRestarting(wanted - 1)
  return (state: State) => hasRestarted(state) && state.step === 'transfer' && state.progress > 0.3
}

test.each<[string, (state: State) => boolean]>([
  ['while the picture is saved', ({ step }) => step === 'CLS'],
  ['at the question for the manager', state => state.allowManagerRequested],
  ["at the firmware's identifier", state => state.displayedOnDevice],
  ['in the first transfer', isTransferring(1)],
  ['in the second transfer', isTransferring(2)],
])('an update whose plug is pulled %s ends well with another try', async (_step, isReached) => {
  const { hook, hexImage } = await updateAndUnplug(isReached)
  await expect
    .poll(() => hook.result.current.error?.name)
    .toMatch(/^(DisconnectedDevice|CantOpenDevice)/)
  bench.device.plug()
  act(() => hook.result.current.onRetry())
  await expect.poll(() => outcomeOf(hook.result, hexImage)).toBe('2.3.0')
  hook.unmount()
})

test.each([1, 2])('an update goes on by itself after a long restart %i', async restart => {
  const { hook, hexImage } = await updateAndUnplug(isRestarting(restart))
  // Longer than a session waits for its device.
  await delay(7000)
  expect(hook.result.current.error).toBe(null)
  bench.device.plug()
  await expect.poll(() => outcomeOf(hook.result, hexImage)).toBe('2.3.0')

  // Another try finds nothing to do, and forgets nothing.
  const { connection } = bench.device.describe()
  act(() => hook.result.current.onRetry())
  await expect.poll(() => outcomeOf(hook.result, hexImage)).toBe('2.3.0')
  expect(bench.device.describe().connection).toBe(connection)
  hook.unmount()
})
