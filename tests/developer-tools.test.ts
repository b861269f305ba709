import type { Page } from 'puppeteer-core'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { findDeviceAccount } from './device-account.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
let wallet: RunningWallet
beforeAll(async () => {
  world = await createWorld()
  await world.setUp([await findDeviceAccount('ethereum')], { developerMode: true })
  wallet = await world.start()
})
afterAll(() => world?.end())

/** Other parts of the window have buttons of the same name. */
const press = (name: string) =>
  wallet.click(`[data-testid=devtools] ::-p-aria([name="${name}"][role="button"])`)

async function openTool(category: string, label: string) {
  await wallet.page.evaluate(() => location.replace('#/devtools'))
  await press('DevTools')
  const group = `nav [aria-label="${category}"]`
  await wallet.page.waitForSelector(group)
  if (await wallet.page.$(`${group}[aria-expanded="false"]`)) await wallet.click(group)
  await press(label)
}

test('the tools for accounts show them, and ask the chain', async () => {
  await openTool('Accounts', 'Accounts')
  await wallet.sees('1 account')
  await openTool('Accounts', 'Account names')
  await wallet.sees('0 custom, ')
  await openTool('Accounts', 'Account data')
  await press('Read balances')
  await wallet.sees('"sourceId": "chain"')
  await press('Read operations')
  await wallet.sees('"operations"')
})

test('a click on the picture of the device presses its button', async () => {
  const { device } = world.sandbox
  device.configure({ model: 'tavro' })
  device.lock()
  await openTool('Device', 'Device screen')
  await wallet.page.waitForFunction(
    () => document.querySelector<HTMLImageElement>('[alt="Device screen"]')?.naturalHeight === 640,
  )
  const picture = await wallet.page.$('[alt="Device screen"]')
  const { width = 0, height = 0 } = (await picture?.boundingBox()) ?? {}
  await picture?.click({ offset: { x: width / 2, y: height - 10 } })
  await vi.waitFor(() => expect(device.screen().locked).toBe(false))
})

test('without the variable neither a click, a link nor a file leads to them', async () => {
  const other = await createWorld({ DEVELOPER_TOOLS: '' }, world.sandbox)
  try {
    await other.setUp([], { developerMode: true, DEVELOPER_TOOLS: true })
    const { page, sees } = await other.start()
    await page.waitForSelector('main')
    await page.evaluate(() => localStorage.setItem('DEVELOPER_TOOLS', '1'))
    await page.evaluate(() => location.replace('#/settings/developer'))
    await sees('Local apps')
    expect(await readText(page)).not.toContain('Developer tools')
    await page.evaluate(() => window.zvk.deeplink.open('talisowallet://devtools'))
    await page.evaluate(() => location.replace('#/devtools'))
    await page.waitForFunction(() => location.hash === '#/')
    await page.reload()
    await page.waitForSelector('main')
    expect(await page.$('[data-testid=devtools], [data-testid=device-screen]')).toBeNull()
  } finally {
    await other.end()
  }
})

const readText = (page: Page) => page.evaluate(() => document.body.textContent)
