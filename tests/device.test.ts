import { mkdtemp, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { type Sandbox, startSandbox } from '#sandbox/sandbox.ts'
import { type RunningWallet, startWallet } from './running-wallet.ts'

let folder: string
let sandbox: Sandbox
let wallet: RunningWallet

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'wallet-'))
  sandbox = await startSandbox()
  sandbox.device.configure({ answers: 'buttons', apps: ['Ethereum', 'Bitcoin'] })
  wallet = await startWallet({ dataDirectory: join(folder, 'data'), settings: sandbox.settings })
  await wallet.page.evaluate(await bundleDriver())
})

afterAll(async () => {
  await wallet?.close()
  await sandbox?.stop()
  await rm(folder, { recursive: true, force: true })
})

test('connects, opens an app, takes a refusal, and survives the loss of the device', async () => {
  await seesText('Firmware\n2.')
  await wallet.page.evaluate(() => deviceDriver.connect())

  expect(await openApp('Ethereum', 'approve')).toBe('open')
  expect(sandbox.device.screen().app).toBe('Ethereum')

  expect(await openApp('Bitcoin', 'refuse')).toMatch(/Refused/)
  expect(sandbox.device.screen().app).not.toBe('Bitcoin')

  sandbox.device.unplug()
  await seesText('Connect your device')
  sandbox.device.plug()
  await seesText('Firmware\n2.')
  await wallet.page.evaluate(() => deviceDriver.connect())
  expect(await openApp('Bitcoin', 'approve')).toBe('open')
})

async function openApp(name: string, answer: 'approve' | 'refuse'): Promise<string> {
  const opened = wallet.page.evaluate(app => deviceDriver.openApp(app), name)
  await vi.waitFor(() => expect(sandbox.device.screen().question).not.toBe(null), 10_000)
  sandbox.device[answer]()
  return opened
}

async function seesText(text: string): Promise<void> {
  await wallet.page.waitForFunction(part => document.body.innerText.includes(part), {}, text)
}

async function bundleDriver(): Promise<string> {
  await build({
    configFile: false,
    logLevel: 'error',
    build: {
      lib: {
        entry: 'tests/device-driver.ts',
        name: 'driver',
        formats: ['iife'],
        fileName: 'driver',
      },
      outDir: folder,
      emptyOutDir: false,
    },
  })
  return readFile(join(folder, 'driver.iife.js'), 'utf8')
}
