// @vitest-environment jsdom
import { expect, test } from 'vitest'
import type { DeviceInfo } from '#device/older-transport/os-requests.ts'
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

test.each<[string, DeviceInfo, Partial<KeptUpdate> | null, string | undefined]>([
  ['the old system', device('2.2.0'), {}, 'update'],
  ['the old system, when the user has given up', device('2.2.0'), { isPaused: true }, undefined],
  ['the installer', device('2.2.0-osu', true), {}, 'update'],
  ['an installer that another wallet has started', device('2.2.0-osu', true), null, 'update'],
  ['the new system', device('2.3.0'), { completedRestoreSteps: language }, 'restore'],
  ['all but the apps', device('2.3.0'), { completedRestoreSteps: [...language, 'CLS'] }, 'apps'],
  ['a later system', device('2.4.0'), {}, undefined],
])('an update goes on from %s', (_state, deviceInfo, kept, stepId) => {
  localStorage.clear()
  if (kept) keepUpdate('tavro', { ...update, ...kept })
  expect(findUnfinishedUpdate('tavro', deviceInfo, null)?.stepId).toBe(stepId)
  expect(findUnfinishedUpdate('mirel', device(deviceInfo.version), null)).toBe(undefined)
})

test('of two devices of one model, each gets its own back', () => {
  localStorage.clear()
  const updated = device('2.3.0')
  const appsOf = (id: string) => findUnfinishedUpdate('tavro', updated, id)?.apps
  keepUpdate('tavro', { ...update, lastingId: 'first' })
  expect(appsOf('second')).toBe(undefined)
  keepUpdate('tavro', { ...update, lastingId: 'second', apps: ['Solana'] })
  pauseUpdate('tavro', 'first')
  expect([appsOf('first'), appsOf('second')]).toEqual([['Bitcoin'], ['Solana']])
  forgetUpdate('tavro', 'second')
  expect([appsOf('first'), appsOf('second')]).toEqual([['Bitcoin'], undefined])
  expect(findUnfinishedUpdate('tavro', updated, null)?.lastingId).toBe('first')
})

test('a drawer that its user has closed stays closed, also when nothing is known of the update', () => {
  localStorage.clear()
  const installer = device('2.2.0-osu', true)
  pauseUpdate('tavro', null)
  expect(findUnfinishedUpdate('tavro', installer, null)).toMatchObject({ isPaused: true, apps: [] })
  localStorage.setItem('firmwareUpdate_tavro', '{"to":1}')
  expect(findUnfinishedUpdate('tavro', installer, null)).toMatchObject({ isPaused: true, apps: [] })
})

test('an update that an earlier version of the wallet has left goes on', () => {
  const { lastingId: _, ...earlier } = update
  localStorage.setItem('firmwareUpdate_tavro', JSON.stringify(earlier))
  expect(findUnfinishedUpdate('tavro', device('2.3.0'), 'first')?.apps).toEqual(['Bitcoin'])
})
