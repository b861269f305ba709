// @vitest-environment jsdom
import { expect, test } from 'vitest'
import type { DeviceInfo } from '#device/older-transport/os-requests.ts'
import {
  findUnfinishedUpdate,
  type KeptUpdate,
  keepUpdate,
  pauseUpdate,
  type RestoreStepId,
} from './unfinished-update.ts'

const device = (version: string, isOSU = false) => ({ version, isOSU }) as DeviceInfo
const language: RestoreStepId[] = ['language']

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
  const update: KeptUpdate = {
    deviceInfo: device('2.2.0'),
    to: '2.3.0',
    apps: ['Bitcoin'],
    picture: 'ff',
    completedRestoreSteps: [],
    isPaused: false,
  }
  if (kept) keepUpdate('tavro', { ...update, ...kept })
  expect(findUnfinishedUpdate('tavro', deviceInfo)?.stepId).toBe(stepId)
  expect(findUnfinishedUpdate('mirel', device(deviceInfo.version))).toBe(undefined)
})

test('a drawer that its user has closed stays closed, also when nothing is known of the update', () => {
  localStorage.clear()
  const installer = device('2.2.0-osu', true)
  pauseUpdate('tavro')
  expect(findUnfinishedUpdate('tavro', installer)).toMatchObject({ isPaused: true, apps: [] })
  localStorage.setItem('firmwareUpdate_tavro', '{"to":1}')
  expect(findUnfinishedUpdate('tavro', installer)).toMatchObject({ isPaused: true, apps: [] })
})
