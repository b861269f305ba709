import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { ElementHandle, Page } from 'puppeteer-core'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { makeStoredAccounts, walletSizes } from '#sandbox/wallets.ts'
import { createDeveloperPages } from './developer-tool.ts'
import { findDeviceAccount } from './device-account.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
let wallet: RunningWallet
beforeAll(async () => {
  world = await createWorld()
  await world.setUp([await findDeviceAccount('ethereum')], { developerMode: true })
  world.sandbox.device.configure({ model: 'tavro' })
  wallet = await world.start()
})
afterAll(() => world?.end())

const { press, pressAnywhere, openTool, openPage } = createDeveloperPages(() => wallet)

test('the tools for accounts show them, and ask the chain', async () => {
  await openTool('Accounts', 'Account identifiers')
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
  device.lock()
  await openTool('Device', 'Device screen')
  await wallet.page.waitForFunction(
    () => document.querySelector<HTMLImageElement>('[alt="Device screen"]')?.naturalHeight === 640,
  )
  await vi.waitFor(async () => {
    const picture = await wallet.page.$('[alt="Device screen"]')
    await picture?.evaluate(element => element.scrollIntoView({ block: 'end' }))
    // The page may still move it.
    const { width = 0, height = 0 } = (await picture?.boundingBox()) ?? {}
    await picture?.click({ offset: { x: width / 2, y: height - 10 } })
    expect(device.screen().locked).toBe(false)
  })
})

/** What goes slowly still takes the clicks that are meant for the page. */
async function leaveDialog() {
  await vi.waitFor(async () => {
    await wallet.page.keyboard.press('Escape')
    await wallet.page.waitForSelector('#root:not([inert])', { timeout: 2000 })
    await wallet.page.waitForFunction(
      () => !document.querySelector('[role=dialog], [data-testid=drawer-overlay]'),
      { timeout: 2000 },
    )
  })
}

/** The wallet asks for the device again unless the one before is still at hand. */
async function chooseDeviceUntil(text: string) {
  await vi.waitFor(async () => {
    const device = await wallet.page.$('[role=dialog] ::-p-text(Tavro)')
    await device?.click().catch(() => undefined) // gone meanwhile
    expect(await wallet.page.evaluate(() => document.body.textContent)).toContain(text)
  })
}

async function chooseFile(testId: string, name: string, content: unknown) {
  const path = join(world.dataDirectory, name)
  await writeFile(path, JSON.stringify(content))
  const field = await wallet.page.waitForSelector(`[data-testid=${testId}]`)
  await (field as ElementHandle<HTMLInputElement>).uploadFile(path)
}

test('an app’s manifest is checked as a whole, and then opens its app', async () => {
  const { page, sees, hides } = wallet
  const address = `${world.sandbox.settings.KOVA_MANIFEST_API}`
  const [manifest] = await (await fetch(address)).json()
  const own = { ...manifest, id: 'own', name: 'My own app' }
  await openPage('')
  const choose = (content: unknown) =>
    chooseFile('settings-import-local-manifest-input', 'manifest.json', content)
  await choose([own, { ...own, id: 'other', url: 5 }])
  await sees('Nothing was added. 1.url')
  await choose(own)
  await sees('1 manifest was added.')
  await wallet.click('::-p-text(My own app)')
  await page.evaluate(() => location.replace('#/platform/own'))
  await sees('Local app')

  await openPage('')
  await pressAnywhere('Delete')
  await hides('My own app')
})

test('intents run on the device one after the other', async () => {
  world.sandbox.device.unlock()
  world.sandbox.device.configure({ answers: { answer: 'approve', after: 0 }, apps: ['Ethereum'] })
  await openPage('/device-intent-executor-qa')
  await pressAnywhere('dmk-get-address')
  await chooseDeviceUntil('ETH address derived (DMK Signer)')
  await wallet.sees('Uninstall Ethereum?')
  await pressAnywhere('Start')
  await wallet.sees('Ethereum uninstalled successfully')
  await wallet.sees('Uninstall Bitcoin?')
  await pressAnywhere('Skip')
  await wallet.sees('Phasecompleted')
  await leaveDialog()

  await pressAnywhere('Initialization')
  await pressAnywhere('Start initialization')
  await chooseDeviceUntil('Device context received by the intent job:')
  await leaveDialog()
  await pressAnywhere('Contacts validation')
  await pressAnywhere('Start Contacts validation')
  await chooseDeviceUntil('Job state{"type"')
  await leaveDialog()
})

test('the other pages of the developer tab show what they are for', async () => {
  await openPage('/device-action-content-qa')
  await wallet.sees('DeviceActionContent playground')
  await openPage('/custom-locksscreen-assets')
  await wallet.page.waitForSelector('[role=progressbar]')
  await wallet.page.focus('input[type=range]')
  await wallet.page.keyboard.press('End')
  await wallet.page.waitForSelector('[role=progressbar]', { hidden: true })
  await openPage('/onboarding-apps-installer')
  await pressAnywhere('Install them')
  await wallet.sees('Complete onboarding')
  await vi.waitFor(async () => expect(await wallet.page.$('[aria-current=step]')).toBeNull())

  await openPage('')
  await pressAnywhere('Show: List of crypto assets')
  await pressAnywhere('Open the list')
  await wallet.sees('USD Coin')
  await leaveDialog()
  await wallet.hides('Tokens per page')
  await pressAnywhere('Taliso\u00a0Mirel')
  await wallet.sees('Choose a picture')
  await leaveDialog()
  await pressAnywhere('Show: Asset picker')
  await pressAnywhere('Choose an account')
  await wallet.page.waitForSelector('[role=dialog] ::-p-text(Ethereum)')
  await leaveDialog()
})

test('other accounts take the place of the user’s, who agrees first', async () => {
  await openPage('')
  await pressAnywhere('Show: Made-up accounts')
  await wallet.click('::-p-xpath(//*[text()="By chance"]/../..//button)')
  await pressAnywhere('Replace them')
  await wallet.sees('10 accounts are there now.')
  await wallet.click('::-p-xpath(//*[text()="Stablecoins"]/../..//button)')
  await pressAnywhere('Replace them')
  await wallet.sees('are there now.')

  const accounts = makeStoredAccounts(walletSizes.one)
  const settings = { theme: 'dark', autoLockTimeout: -1 }
  const file = { data: { accounts, settings } }
  await chooseFile('settings-import-app-file-input', 'other.json', file)
  await pressAnywhere('Replace them')
  await wallet.sees('other.json was imported.')
  await openTool('Accounts', 'Account identifiers')
  await wallet.sees(`${accounts.length} account`)
})

test('the mock device server brings its device alone, and its switch leads back', async () => {
  const { page, sees } = wallet
  const flip = async () => {
    await openPage('')
    await wallet.click('[data-testid=settings-enable-mock-server-transport]')
    await page.waitForNavigation()
  }
  await flip()
  await page.waitForSelector('::-p-xpath(//button[contains(., "Tavro - 2.3.0")])')
  await page.evaluate(() => location.replace('#/manager'))
  await sees('Bitcoin')
  await flip()
  await sees('Mock device server')
  await sees('Local apps')
  expect(await page.$('::-p-xpath(//button[contains(., "Tavro - 2.3.0")])')).toBeNull()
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
