import { defer, of, throwError } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { CantOpenDevice } from '#core/errors/device-errors.ts'
import { runDeviceTask } from './run-device-task.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  ['that comes in time', 3, 'done'],
  ['that does not come', 30, 'error'],
])('a device %s', async (_case, failures, end) => {
  let tries = 0
  const events: string[] = []
  runDeviceTask({
    deviceSubject: of({ deviceId: '', modelId: 'pelloB', wired: true } as const),
    task: () =>
      defer(() =>
        ++tries > failures ? of({ type: 'done' }) : throwError(() => new CantOpenDevice()),
      ),
    request: null,
  }).subscribe(({ type }) => events.push(type))
  await vi.advanceTimersByTimeAsync(25_000)
  expect(events).toEqual(['deviceChange', end])
  expect(vi.getTimerCount()).toBe(0)
})
