import { expect, test } from 'vitest'
import type { DeviceModel } from '#core/device-models/device-model.ts'
import { distributeAppStorage } from './app-storage.ts'

const deviceModel = { memorySize: 100_000, getBlockSize: () => 1000 } as unknown as DeviceModel
const facts = {
  deviceInfo: { version: '2.2.0', languageId: 0 },
  deviceModel,
  installed: [
    { name: 'Bitcoin', blocks: 10 },
    { name: 'Ethereum', blocks: 20 },
  ],
  appByName: { Bitcoin: { currencyId: 'bitcoin' } },
  firmwareBytes: 39_001,
  languagePackBytes: 5000,
}

test('apps have what system, language and picture leave', () => {
  expect(distributeAppStorage(facts)).toMatchObject({
    osBlocks: 40,
    languagePackBlocks: 0,
    appsSpaceBlocks: 60,
    totalAppsBlocks: 30,
    freeSpaceBytes: 30_000,
    shouldWarnMemory: false,
    apps: [{ name: 'Ethereum' }, { name: 'Bitcoin', bytes: 10_000, currency: { id: 'bitcoin' } }],
  })
  const inFrench = { version: '2.2.0', languageId: 1 }
  expect(
    distributeAppStorage({ ...facts, deviceInfo: inFrench, customImageBlocks: 23 }),
  ).toMatchObject({ appsSpaceBlocks: 32, freeSpaceBlocks: 2, shouldWarnMemory: true })
})
