import { of, Subject, throwError } from 'rxjs'
import { expect, test, vi } from 'vitest'
import { DeviceLockedError } from '#device/commands/command-errors.ts'
import type { DeviceActionState } from '#device/device-actions/device-action.ts'
import { ConnectionError } from '#device/transports/connection-errors.ts'
import { DeviceActionEventMapper } from './device-action-event-mapper.ts'

type State = DeviceActionState<string>

const waitFor = (requiredUserInteraction: 'UnlockDevice' | 'ConfirmOpenApp'): State => ({
  status: 'Pending',
  intermediateValue: { requiredUserInteraction },
})
const done: State = { status: 'Completed', output: 'secret' }
const unlock = waitFor('UnlockDevice')
const lost = new ConnectionError('WebHidSendReportError')
const refused = new ConnectionError('DisconnectError')

test.each<[string, State[], unknown[]]>([
  [
    'prompts and the end',
    [unlock, waitFor('ConfirmOpenApp'), unlock, done],
    ['locked', 'locked', 'end'],
  ],
  ['a locked device', [{ status: 'Error', error: new DeviceLockedError() }], ['locked', 'end']],
  ['a lost device', [{ status: 'Error', error: lost }], ['DisconnectedDeviceDuringOperation']],
  ['another failure', [{ status: 'Error', error: refused }], [refused]],
  ['a stopped action', [{ status: 'Stopped' }], ['Error']],
])('%s', (_, states, expected) => {
  const seen: unknown[] = []
  new DeviceActionEventMapper({ observable: of(...states), cancel: vi.fn() }).map().subscribe({
    next: ({ type }) => seen.push(type.replace('Device', '')),
    error: error => seen.push(error instanceof Error ? error.name : error),
    complete: () => seen.push('end'),
  })
  expect(seen).toEqual(expected)
})

test('a failure of the kit passes, and leaving cancels the action', () => {
  const error = new Error('kit')
  const fail = vi.fn()
  new DeviceActionEventMapper({ observable: throwError(() => error), cancel: vi.fn() })
    .map()
    .subscribe({ error: fail })
  expect(fail).toHaveBeenCalledWith(error)

  const cancel = vi.fn()
  const running = new Subject<State>()
  new DeviceActionEventMapper({ observable: running, cancel }).map().subscribe().unsubscribe()
  expect(cancel).toHaveBeenCalledOnce()
  expect(running.observed).toBe(false)
})
