import { build } from 'vite'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
let wallet: RunningWallet

beforeAll(async () => {
  world = await createWorld()
  world.sandbox.device.configure({ answers: 'buttons', apps: ['Ethereum', 'Bitcoin'] })
  wallet = await world.start()
  // In a task of its own: the page's policy does not hold for what the debugger itself runs.
  await wallet.page.evaluate(`setTimeout(() => {${await bundleDriver()}})`)
})
afterAll(() => world?.end())

test('connects, opens an app, takes a refusal, and survives the loss of the device', async () => {
  expect(await wallet.page.evaluate(() => deviceDriver.connect())).toBe('2.3.0')

  expect(await openApp('Ethereum', 'approve')).toBe('open')
  expect(world.sandbox.device.screen().app).toBe('Ethereum')

  expect(await openApp('Bitcoin', 'refuse')).toMatch('UserRefusedOnDevice')
  expect(world.sandbox.device.screen().app).not.toBe('Bitcoin')

  world.sandbox.device.unplug()
  await wallet.page.evaluate(() => deviceDriver.isGone())
  world.sandbox.device.plug()
  await wallet.page.evaluate(() => deviceDriver.connect())
  expect(await openApp('Bitcoin', 'approve')).toBe('open')
})

async function openApp(name: string, answer: 'approve' | 'refuse'): Promise<string> {
  const opened = wallet.page.evaluate(app => deviceDriver.openApp(app), name)
  await vi.waitFor(() => expect(world.sandbox.device.screen().question).not.toBe(null))
  world.sandbox.device[answer]()
  return opened
}

async function bundleDriver(): Promise<string> {
  const built = await build({
    configFile: false,
    logLevel: 'error',
    build: {
      lib: { entry: 'tests/device-driver.ts', name: 'driver', formats: ['iife'] },
      write: false,
    },
  })
  const [bundle] = [built].flat()
  if (!bundle || !('output' in bundle)) throw new Error('The driver was not built')
  return bundle.output[0].code
}
