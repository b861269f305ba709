// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { StrictMode } from 'react'
import { Provider } from 'react-redux'
import { finalize, from, map, startWith } from 'rxjs'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { encodeApdu } from '#device/apdu/apdu.ts'
import { type SandboxWithKit, startSandboxWithKit } from '#device/connect-app/sandbox-with-kit.ts'
import { type IntentJob, makeIntent } from '#device/intents/device-intent.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { setLastSeenDevice } from '#renderer/shell/store/settings/settings.slice.ts'
import { approveQuestion, findQuestion } from '#tests/device-questions.ts'
import { DeviceIntentExecutorDialog } from './device-intent-executor-dialog.tsx'
import type { DeviceIntentExecutorRequest, IntentViewProps } from './executor-request.ts'

let bench: SandboxWithKit
beforeEach(async () => {
  bench = await startSandboxWithKit()
  bench.device.configure({ answers: 'buttons' })
})
afterEach(async () => {
  cleanup()
  await bench.stop()
})

type JobState = { type: 'asking' | 'shown' }

/** Shows an address on the device, which asks whether it is right. */
const showAddress: IntentJob<string, JobState> = context => {
  const { dmk, sessionId } = context.deviceConnectionResult
  const data = serializeDerivationPath(context.input)
  let isOver = false
  return from(
    dmk.sendApdu({ sessionId, apdu: encodeApdu({ cla: 0xe0, ins: 2, p1: 1, p2: 0, data }) }),
  ).pipe(
    map((reply): JobState => {
      isOver = true
      if ('error' in reply) throw reply.error
      return { type: 'shown' }
    }),
    startWith<JobState>({ type: 'asking' }),
    finalize(() => {
      if (!isOver) context.onResult({ type: 'failure', error: new Error('cancelled') })
    }),
  )
}

const View = ({ jobState, extraProps }: IntentViewProps<JobState, { of: string }>) =>
  `${jobState?.type ?? 'starting'} the address of ${extraProps.of}`

function draw(changes: Partial<DeviceIntentExecutorRequest> = {}) {
  const store = createStore()
  store.dispatch(setLastSeenDevice({ lastSeenDevice: { modelId: 'pelloB' } }))
  const calls: string[] = []
  const note = (name: string) => (value?: unknown) =>
    void calls.push(value instanceof Error ? `${name}: ${value.message}` : name)
  const request: DeviceIntentExecutorRequest = {
    enabled: true,
    sourceFlow: 'test',
    deviceConnectionParams: { acceptedDeviceModelIds: [] },
    deviceInitializationInput: {
      appName: 'Ethereum',
      dependencies: [],
      requireLatestFirmware: false,
    },
    intent: makeIntent({ job: showAddress, component: View }, "44'/60'/0'/0/0"),
    intentComponentExtraProps: { of: 'Ada' },
    onIntentJobComplete: note('complete'),
    onIntentJobError: note('error'),
    onUserCancel: note('closed'),
    ...changes,
  }
  render(
    <StrictMode>
      <Provider store={store}>
        <SceneSurroundings scheme="light">
          <DeviceIntentExecutorDialog {...request} />
        </SceneSurroundings>
      </Provider>
    </StrictMode>,
  )
  return calls
}

const seen = (text: string | RegExp) => screen.findByText(text)
const press = async (text: string) => fireEvent.click(await seen(text))
const openSessions = () => bench.kit.listConnectedDevices()

test('locked, refused, tried again, done and closed', async () => {
  const { device } = bench
  device.lock()
  const calls = draw()
  await press('Taliso Pello B')
  await seen('Unlock your device')
  device.unlock()
  await seen(/^Continue on your/)
  await findQuestion(device, 'Open Ethereum')
  device.refuse()
  await seen('You refused on your device')
  await press('Try again')
  await approveQuestion(device, 'Open Ethereum')
  await seen('asking the address of Ada')
  await approveQuestion(device, 'Verify address')
  await seen('shown the address of Ada')
  await expect.poll(() => calls).toEqual(['complete'])
  expect(openSessions()).toHaveLength(1)
  fireEvent.click(screen.getByLabelText('Close'))
  await expect.poll(openSessions).toEqual([])
  expect([calls, screen.queryByRole('dialog')]).toEqual([['complete', 'closed'], null])
})

test('unplugged for a moment it goes on by itself, and for longer after a retry', async () => {
  const { device } = bench
  const calls = draw()
  await press('Taliso Pello B')
  await findQuestion(device, 'Open Ethereum')
  device.unplug()
  await expect.poll(() => device.screen().question).toBeNull()
  device.plug()
  await findQuestion(device, 'Open Ethereum')

  device.unplug()
  await seen('The connection to your device was lost')
  device.plug()
  await press('Try again')
  await press('Taliso Pello B')
  await approveQuestion(device, 'Open Ethereum')
  await findQuestion(device, 'Verify address')

  device.unplug()
  await seen('The connection to your device was lost')
  device.plug()
  await press('Try again')
  await press('Taliso Pello B')
  await approveQuestion(device, 'Open Ethereum')
  await approveQuestion(device, 'Verify address')
  await expect.poll(() => calls).toEqual(['complete'])
})

test('closed while the device asks, the job reports first', async () => {
  const calls = draw()
  await press('Taliso Pello B')
  await approveQuestion(bench.device, 'Open Ethereum')
  await findQuestion(bench.device, 'Verify address')
  fireEvent.keyDown(await seen('asking the address of Ada'), { key: 'Escape' })
  expect(calls).toEqual(['error: cancelled', 'closed'])
  bench.device.refuse()
  await expect.poll(openSessions).toEqual([])
})
