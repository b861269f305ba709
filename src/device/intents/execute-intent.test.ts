import { concat, EMPTY, NEVER, Observable, of, Subject, throwError } from 'rxjs'
import { expect, test, vi } from 'vitest'
import { DeviceManagementKit } from '../kit/device-management-kit.ts'
import { ScriptedDevice } from '../transports/scripted-device.ts'
import type { DeviceConnectionResult } from './connect-device.ts'
import { type IntentJob, makeIntent } from './device-intent.ts'
import { executeIntents, type IntentTask } from './execute-intent.ts'

async function openDevice(): Promise<DeviceConnectionResult> {
  const dmk = new DeviceManagementKit()
  const transport = new ScriptedDevice(() => '9000')
  dmk.addTransport(transport)
  const devices = await new Promise<Parameters<typeof dmk.connect>[0][]>(resolve =>
    dmk.listenToAvailableDevices().subscribe(found => found.length > 0 && resolve(found)),
  )
  const [device] = devices
  if (!device) throw new Error('no device')
  const sessionId = await dmk.connect(device)
  const connectedDevice = { modelId: device.modelId, type: device.type }
  return { dmk, sessionId, connectedDevice, compatDeviceName: device.name }
}

type Job = IntentJob<string, string>

/** The screens answer at once; a failed run waits for its user. */
async function start(job: Job) {
  const connection = await openDevice()
  const phases: string[] = []
  const told: string[] = []
  let onRetry = () => {}
  const tasks = new Subject<IntentTask<ReturnType<typeof makeTask>['intent']> | undefined>()
  const makeTask = (work: Job) => ({
    intent: makeIntent({ job: work, component: null }, 'input'),
    onOutcome: (outcome: { type: string }) => void told.push(outcome.type),
  })
  const run = executeIntents(tasks).subscribe(phase => {
    phases.push(phase?.phase ?? 'over')
    if (phase?.phase === 'deviceConnection') queueMicrotask(() => phase.onConnected(connection))
    if (phase?.phase === 'deviceInitialization')
      queueMicrotask(() => phase.onContextInitialized({ currentAppName: 'Ethereum' }))
    if (phase && 'onRetry' in phase) onRetry = phase.onRetry
  })
  const next = (work?: Job) => tasks.next(work && makeTask(work))
  next(job)
  const reach = (phase: string) => expect.poll(() => phases.at(-1)).toBe(phase)
  const isHeld = () => connection.dmk.listConnectedDevices().length > 0
  return {
    phases,
    told,
    next,
    reach,
    isHeld,
    retry: () => onRetry(),
    leave: () => run.unsubscribe(),
  }
}

const fail: Job = ({ onResult }) => {
  onResult({ type: 'failure', error: new Error('refused') })
  return EMPTY
}

test.each<[string, Job, string[]]>([
  ['ends without a word', () => of('done'), ['success']],
  ['tells a failure', fail, ['failure']],
  [
    'fails after its success',
    ({ onResult }) => {
      onResult({ type: 'success', result: 1 })
      return throwError(() => new Error('too late'))
    },
    ['success'],
  ],
])('a job that %s has one outcome', async (_, job, outcomes) => {
  const { told, reach, isHeld, leave } = await start(job)
  await reach('idle')
  expect([told, isHeld()]).toEqual([outcomes, true])
  leave()
  expect([told, isHeld()]).toEqual([outcomes, false])
})

test('what a job tells before it throws is forgotten when it is tried again', async () => {
  let runs = 0
  const { phases, told, reach, retry } = await start(context =>
    runs++ === 0
      ? concat(
          fail(context),
          throwError(() => new Error('odd reply')),
        )
      : of('done'),
  )
  await reach('intentError')
  expect(told).toEqual([])
  retry()
  await reach('idle')
  expect(told).toEqual(['success'])
  expect(phases.filter(phase => phase === 'deviceConnection')).toHaveLength(1)
})

test.each(['next', 'leave'] as const)('on %s a job tells so before the device goes', async way => {
  const heldThen = vi.fn()
  const { told, reach, isHeld, ...ways } = await start(
    ({ onResult }) =>
      new Observable(() => () => {
        heldThen(isHeld())
        onResult({ type: 'failure', error: new Error('cancelled') })
      }),
  )
  await reach('intentExecution')
  ways[way]()
  expect([told, heldThen.mock.calls, isHeld()]).toEqual([['failure'], [[true]], false])
})

test('the next intent keeps the device, but must not come too early', async () => {
  const { phases, next, reach } = await start(() => of('done'))
  await reach('idle')
  next(() => NEVER)
  await reach('intentExecution')
  expect(phases.filter(phase => phase === 'deviceConnection')).toHaveLength(1)
  next(() => of('done'))
  await reach('invalidOperation')
})
