// @vitest-environment jsdom
import { beforeEach, expect, test } from 'vitest'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import {
  findUnfinishedUpdate,
  forgetUpdate,
  type KeptUpdate,
  keepUpdate,
  pauseUpdate,
  type RestoreStepId,
} from './unfinished-update.ts'

const device = (version: string, isOSU = false) => ({ version, isOSU }) as DeviceInfo
const language: RestoreStepId[] = ['language']
const update: KeptUpdate = {
  lastingId: null,
  deviceInfo: device('2.2.0'),
  to: '2.3.0',
  apps: ['Bitcoin'],
  picture: 'ff',
  completedRestoreSteps: [],
  isPaused: false,
}

beforeEach(() => {
  localStorage.clear()
  startFakeMainProcess()
})

test.each<[string, DeviceInfo, Partial<KeptUpdate> | null, string | undefined]>([
  ['the old system', device('2.2.0'), {}, 'update'],
  ['the old system, when the user has given up', device('2.2.0'), { isPaused: true }, undefined],
  ['the installer', device('2.2.0-osu', true), {}, 'update'],
  ['an installer that another wallet has started', device('2.2.0-osu', true), null, 'update'],
  ['the new system', device('2.3.0'), { completedRestoreSteps: language }, 'restore'],
  ['all but the apps', device('2.3.0'), { completedRestoreSteps: [...language, 'CLS'] }, 'apps'],
  ['a later system', device('2.4.0'), {}, undefined],
])('an update goes on from %s', async (_state, deviceInfo, kept, stepId) => {
  if (kept) await keepUpdate('tavro', { ...update, ...kept })
  expect((await findUnfinishedUpdate('tavro', deviceInfo, null))?.stepId).toBe(stepId)
  expect(await findUnfinishedUpdate('mirel', device(deviceInfo.version), null)).toBe(undefined)
})

test('of two devices of one model, each gets its own back', async () => {
  const updated = device('2.3.0')
  const appsOf = async (id: string) => (await findUnfinishedUpdate('tavro', updated, id))?.apps
  await keepUpdate('tavro', { ...update, lastingId: 'first' })
  expect(await appsOf('second')).toBe(undefined)
  await keepUpdate('tavro', { ...update, lastingId: 'second', apps: ['Solana'] })
  pauseUpdate('tavro', 'first')
  expect([await appsOf('first'), await appsOf('second')]).toEqual([['Bitcoin'], ['Solana']])
  forgetUpdate('tavro', 'second')
  expect([await appsOf('first'), await appsOf('second')]).toEqual([['Bitcoin'], undefined])
  expect((await findUnfinishedUpdate('tavro', updated, null))?.lastingId).toBe('first')
})

test('a drawer that its user has closed stays closed, also when nothing is known of the update', async () => {
  const installer = device('2.2.0-osu', true)
  const closed = { isPaused: true, apps: [] }
  pauseUpdate('tavro', null)
  expect(await findUnfinishedUpdate('tavro', installer, null)).toMatchObject(closed)
  localStorage.setItem('firmwareUpdate_tavro', '{"to":1}')
  expect(await findUnfinishedUpdate('tavro', installer, null)).toMatchObject(closed)
})

test('an update that an earlier version of the wallet has left goes on', async () => {
  const { lastingId: _, ...earlier } = update
  localStorage.setItem('firmwareUpdate_tavro', JSON.stringify(earlier))
  expect((await findUnfinishedUpdate('tavro', device('2.3.0'), 'first'))?.apps).toEqual(['Bitcoin'])
})
