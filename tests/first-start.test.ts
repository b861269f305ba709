import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld()
})
afterAll(() => world?.end())

test('starts with an empty directory, and keeps there who it is and which device it saw', async () => {
  const { page } = await world.start()
  await page.waitForSelector('main')
  expect(await page.evaluate(() => window.zvk.version)).toBe(8)

  const stored = await vi.waitFor(async () => {
    const file = JSON.parse(await readFile(join(world.dataDirectory, 'app.json'), 'utf8'))
    expect(file.data.settings.lastConnectedDevice).toMatchObject({ modelId: 'pelloB', wired: true })
    return file.data
  })
  expect(stored.identities.userId).toMatch(/^[0-9a-f-]{36}$/)
})
