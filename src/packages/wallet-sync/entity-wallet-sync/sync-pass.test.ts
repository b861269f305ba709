import { afterEach, expect, it, vi } from 'vitest'
import { World } from './testing/random-life.ts'

afterEach(() => vi.unstubAllGlobals())

async function begin() {
  const world = new World(1, {})
  await world.begin()
  const [first, second] = world.installations
  if (!first || !second) throw new Error('nobody is there')
  return { world, first, second }
}

it('carries over to the new key what only the cloud still has', async () => {
  const { first, second } = await begin()
  await first.sync()
  second.addAccount()
  await second.sync() // and it is never seen again
  await first.rotate()
  expect(first.summary()).toMatchObject({ 'account 0x1': true })
})

it('pushes again what the service lost, though the number is the known one', async () => {
  const { world, first, second } = await begin()
  await first.sync()
  const [[slot, older]] = [...world.cloud.stored] as [
    [string, { version: number; payload: string }],
  ]
  first.addAccount()
  await first.sync()
  world.cloud.stored.set(slot, { ...older, version: older.version + 1 })
  first.restartFromNow()
  await first.sync()
  await second.sync()
  expect(second.summary()).toMatchObject({ 'account 0x1': true })
})

it('goes on after the service has told an absurd version while a member was removed', async () => {
  const { world, first, second } = await begin()
  await first.sync()
  const [stored] = world.cloud.stored.values()
  if (!stored) throw new Error('nothing is stored')
  const { version } = stored
  stored.version = Number.MAX_SAFE_INTEGER
  await first.rotate().catch(() => {})
  stored.version = version
  for (let round = 0; round < 2; round++) {
    first.addAccount()
    await first.sync()
  }
  await second.sync()
  expect(second.summary()).toMatchObject({ 'account 0x1': true, 'account 0x2': true })
})
