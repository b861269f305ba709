import { firstValueFrom, type Subscription } from 'rxjs'
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest'
import { type SandboxWithKit, startSandboxWithKit } from '#device/connect-app/sandbox-with-kit.ts'
import type { DeviceConnectionResult } from '#device/intents/connect-device.ts'
import type { IntentJob, IntentResult } from '#device/intents/device-intent.ts'
import { approveQuestion, findQuestion } from '#tests/device-questions.ts'
import {
  editExternalAddressIntent,
  registerExternalAddressIntent,
  renameContactIntent,
} from './contact-intents.tsx'
import type { ContactsIntentJobState } from './contacts-intent-job.ts'

const payee = '0x1111111111111111111111111111111111111111'
const other = '0x2222222222222222222222222222222222222222'

let bench: SandboxWithKit
let deviceConnectionResult: DeviceConnectionResult
let running: Subscription | undefined
beforeAll(async () => {
  bench = await startSandboxWithKit()
  bench.device.configure({ answers: 'buttons' })
  const [device] = await firstValueFrom(bench.kit.listenToAvailableDevices())
  if (!device) throw new Error('no device')
  deviceConnectionResult = {
    dmk: bench.kit,
    sessionId: await bench.kit.connect(device),
    connectedDevice: { modelId: 'pelloB', type: 'USB' },
    compatDeviceName: 'Ada’s device',
  }
})
afterEach(() => running?.unsubscribe())
afterAll(() => bench.stop())

/** As far as the job has come, and all that it reported. */
function run<Input, Result>(job: IntentJob<Input, ContactsIntentJobState, Result>, input: Input) {
  const reports: IntentResult<Result>[] = []
  const states: ContactsIntentJobState[] = []
  running = job({
    deviceConnectionResult,
    deviceExtractedContext: { currentAppName: 'Ethereum' },
    input,
    onResult: report => reports.push(report),
  }).subscribe(state => states.push(state))
  return {
    reports,
    leave: () => running?.unsubscribe(),
    reaches: (type: ContactsIntentJobState['type']) =>
      vi.waitFor(() => {
        const last = states.at(-1)
        expect(last?.type).toBe(type)
        return last
      }),
    async succeeds() {
      const [report] = await vi.waitFor(() => {
        expect(reports).toHaveLength(1)
        return reports
      })
      if (report?.type !== 'success') throw new Error('The job failed')
      return report.result
    },
  }
}

const approve = (title: string) => approveQuestion(bench.device, title)
async function refuse(title: string) {
  await findQuestion(bench.device, title)
  bench.device.refuse()
}

async function register() {
  const chain = { blockchainFamily: 'evm', chainId: 1 }
  const input = { contact: { name: 'Ann' }, label: 'Main', address: payee, chain }
  const job = run(registerExternalAddressIntent.job, input)
  if (bench.device.screen().app !== 'Ethereum') await approve('Open Ethereum')
  await job.reaches('awaiting-device-confirmation')
  await approve('Register contact')
  return job.succeeds()
}

test('a refused question can be asked again, and what was answered before is not', async () => {
  const { addressDeviceContext: device, deviceCredentials } = await register()
  const job = run(editExternalAddressIntent.job, {
    contactName: 'Ann',
    deviceCredentials,
    entry: { id: '1', currencyId: 'ethereum', label: 'Main', address: payee, device },
    address: other,
    label: 'Second',
  })
  await approve('Change address')
  await refuse('Change label')
  const rejected = await job.reaches('device-rejected')
  expect(job.reports).toEqual([])
  if (rejected && 'retry' in rejected) rejected.retry?.()
  await approve('Change label')
  expect((await job.succeeds()).hmacRest).not.toBe(device.hmacRest)
})

test('a job that is left has failed once, and a wrong device or proof changes nothing', async () => {
  const { deviceCredentials } = await register()
  const names = { previousContactName: 'Ann', newContactName: 'Anna' }
  const renaming = run(renameContactIntent.job, { ...names, ...deviceCredentials })
  await approve('Rename contact')
  expect(await renaming.succeeds()).toMatchObject({ contactName: 'Anna' })

  const hmacProof = 'ab'.repeat(32)
  const foreign = run(renameContactIntent.job, { ...names, ...deviceCredentials, hmacProof })
  await foreign.reaches('existing-group-verification-failed')
  expect(foreign.reports).toEqual([])
  foreign.leave()
  const error = expect.objectContaining({ name: 'ContactDeviceIntentCancelledError' })
  expect(foreign.reports).toEqual([{ type: 'failure', error }])

  const unreadable = run(renameContactIntent.job, { ...names, groupHandle: 'no', hmacProof })
  await unreadable.reaches('invalid-input')
  expect(unreadable.reports).toHaveLength(1)
})
