// @vitest-environment jsdom
import { act, renderHook } from '@testing-library/react'
import { StrictMode } from 'react'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { type SandboxWithKit, startSandboxWithKit } from '../connect-app/sandbox-with-kit.ts'
import type { SelectedDevice } from '../connect-app/selected-device.ts'
import { firmwareUpdateDeviceAction } from './firmware-update.ts'
import { useGetLatestAvailableFirmware } from './use-latest-firmware.ts'

let bench: SandboxWithKit
beforeEach(async () => {
  bench = await startSandboxWithKit()
  bench.device.configure({ firmware: '2.2.0' })
})
afterEach(() => bench.stop())

const selected: SelectedDevice = { deviceId: '', modelId: 'pelloB', wired: true }
async function enterPin() {
  await expect.poll(() => bench.device.screen().locked).toBe(true)
  act(() => bench.device.unlock())
}
const question = () => bench.device.screen().question?.title

test('screens follow an update, whatever the selection does while the device restarts', async () => {
  const search = renderHook(() =>
    useGetLatestAvailableFirmware({ deviceId: '', isHookEnabled: true }),
  )
  await expect.poll(() => search.result.current.status).toBe('available-firmware')
  const firmware = search.result.current.firmwareUpdateContext
  if (!firmware) throw new Error('no update')
  expect(search.result.current.deviceInfo).toMatchObject({ version: '2.2.0' })
  search.unmount()

  const seen: object[] = []
  const { result, rerender, unmount } = renderHook(
    ({ device }) => {
      const state = firmwareUpdateDeviceAction.useHook(device, { firmware })
      seen.push(state)
      return state
    },
    { initialProps: { device: selected as SelectedDevice | null }, wrapper: StrictMode },
  )
  await expect.poll(question).toBe('Allow manager')
  await expect.poll(() => result.current.allowManagerRequested).toBe(true)
  act(() => bench.device.approve())
  await expect.poll(question).toBe('Install firmware')
  await expect.poll(() => result.current).toMatchObject({ displayedOnDevice: true, hasHash: true })
  seen.length = 0
  act(() => bench.device.approve())
  await expect.poll(() => result.current.isLocked).toBe(true)
  // On a busy machine it is over before anybody looks.
  expect(seen).toContainEqual(
    expect.objectContaining({ step: 'transfer', displayedOnDevice: false }),
  )
  await enterPin()
  rerender({ device: null })
  rerender({ device: { ...selected, modelId: 'tavro' } })
  await enterPin()
  await expect
    .poll(() => firmwareUpdateDeviceAction.mapResult(result.current))
    .toMatchObject({ updatedDeviceInfo: { version: firmware.final.name }, CLSBackup: '' })
  unmount()
})
