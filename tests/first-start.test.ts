import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { type Sandbox, startSandbox } from '#sandbox/sandbox.ts'
import { type RunningWallet, startWallet } from './running-wallet.ts'

let sandbox: Sandbox
let wallet: RunningWallet
let dataDirectory: string

beforeAll(async () => {
  sandbox = await startSandbox()
  dataDirectory = await mkdtemp(join(tmpdir(), 'wallet-'))
  wallet = await startWallet({ dataDirectory, settings: sandbox.settings })
})

afterAll(async () => {
  await wallet?.close()
  await sandbox?.stop()
  await rm(dataDirectory, { recursive: true, force: true })
})

test('shows the bridge, the data directory and the connected device', async () => {
  await wallet.page.waitForFunction(() => document.body.innerText.includes('Firmware\n2'))
  const text = await wallet.page.evaluate(() => document.body.innerText)
  expect(text).toContain('Version 8')
  expect(text).toContain(dataDirectory)
})
