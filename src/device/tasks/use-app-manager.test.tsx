// @vitest-environment jsdom
import { act, renderHook, waitFor } from '@testing-library/react'
import { lastValueFrom, skip, take, tap } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type SandboxWithKit, startSandboxWithKit } from '../connect-app/sandbox-with-kit.ts'
import type { AppManagerAction } from '../manager/app-manager-state.ts'
import { managerTask } from './manager-task.ts'
import { useAppManager } from './use-app-manager.ts'

let bench: SandboxWithKit
beforeEach(async () => {
  bench = await startSandboxWithKit()
  bench.device.configure({
    model: 'pelloA',
    answers: { answer: 'approve', after: 0 },
    apps: ['Ethereum', 'Bitcoin@1.0.0', 'Litecoin@1.0.0'],
  })
})
afterEach(() => bench.stop())

const device = { deviceId: '' }
const storage = { getItem: () => null, setItem: () => {}, removeItem: () => {} }

async function readDevice() {
  const last = await lastValueFrom(managerTask({ ...device, request: null }))
  if (last.type !== 'result') throw new Error('the device was not read')
  return last.result
}

async function manage(appsToRestore: string[] = []) {
  const found = await readDevice()
  const { result } = renderHook(() => useAppManager({ ...found, device, appsToRestore, storage }))
  const state = () => result.current.state
  return {
    state,
    progress: () => result.current.progress,
    dispatch: (action: AppManagerAction) => act(() => result.current.dispatch(action)),
    isDone: () =>
      waitFor(() => {
        const { installQueue, uninstallQueue, currentAppOp } = state()
        expect([...installQueue, ...uninstallQueue, currentAppOp]).toEqual([null])
      }),
    fails: (name: string) => waitFor(() => expect(state().currentError?.error.name).toBe(name)),
  }
}

const versions = async () =>
  Object.fromEntries((await readDevice()).installed.map(({ name, version }) => [name, version]))

test('works through updates, a removal and what is to come back', async () => {
  const manager = await manage(['XRP'])
  const before = await versions()
  manager.dispatch({ type: 'updateAll' })
  manager.dispatch({ type: 'uninstall', name: 'Ethereum' })
  await manager.isDone()
  const after = await versions()
  expect(Object.keys(after).toSorted()).toEqual(['Bitcoin', 'Litecoin', 'XRP'])
  expect(after.Bitcoin).not.toBe(before.Bitcoin)
  expect(manager.state().installed.every(({ updated }) => updated)).toBe(true)
})

/** The second value comes with the first bytes. The rest takes a few milliseconds: too few to wait. */
async function onTheWay({ state }: Awaited<ReturnType<typeof manage>>, act: () => void) {
  const source = state().currentProgressSubject
  if (source) await lastValueFrom(source.pipe(take(2), skip(1), tap(act)))
}

test('a device that locks itself on the way goes on once it is unlocked', async () => {
  const manager = await manage()
  manager.dispatch({ type: 'install', name: 'XRP' })
  await onTheWay(manager, () => bench.device.lock())
  await waitFor(() => expect(manager.progress().isLocked).toBe(true))
  bench.device.unlock()
  await manager.isDone()
  expect(await versions()).toHaveProperty('XRP')
})

test.each([
  ['pulled', true],
  ['pulled and put back at once', false],
])('after the plug was %s it goes on once its user agrees again', async (_, isGoneForLong) => {
  const manager = await manage()
  manager.dispatch({ type: 'install', name: 'XRP' })
  await onTheWay(manager, () => bench.device.unplug())
  bench.device.configure({ answers: 'buttons' })
  if (isGoneForLong) await manager.fails('DisconnectedDeviceDuringOperation')
  bench.device.plug()
  if (isGoneForLong) manager.dispatch({ type: 'retry' })
  await waitFor(() => expect(manager.progress().allowManagerRequested).toBe(true))
  await vi.waitFor(() => bench.device.approve())
  await manager.isDone()
  expect(await versions()).toHaveProperty('XRP')
})
