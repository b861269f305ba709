import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { WebSocket } from 'ws'
import { createDeveloperPages } from './developer-tool.ts'
import { approveQuestion } from './device-questions.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
let wallet: RunningWallet
beforeAll(async () => {
  world = await createWorld({ ENABLE_REQUEST_MOCKING: 'true' })
  await world.setUp([], { developerMode: true })
  wallet = await world.start()
})
afterAll(() => world?.end())

const { press, pressAnywhere, openTool, openPage } = createDeveloperPages(() => wallet)

/** The navigation has a button of that name too. */
const goBack = () => wallet.click('[data-testid=devtools-content] ::-p-text(Back)')

test('the card has a made-up session, and the answers that a developer wants', async () => {
  const { sees } = wallet
  await openTool('Services', 'Card')
  await press('Sign in with a mock session')
  await sees('access mock-sess')
  await press('[mock] Get user')
  await sees('VERIFIED')

  await press('Onboarding')
  await press('create-account', 'switch')
  await sees('PENDING')
  await press('choose-card-type', 'switch')
  await sees('openchoose-card-type')
  await press('Use the real answers')
  await sees('VERIFIED')
  await goBack()

  await press('Transactions')
  await press('Receive ETH')
  await sees('1 mocked')
  await goBack()
  await press('Wallets')
  await sees('Card linked combined wallets')
  await press('Fund BTC')
  await sees('balance0.00432100')
  await goBack()
  await press('Details')
  await press('Request Card Details')
  await wallet.page.waitForFunction(
    () => document.querySelector<HTMLImageElement>('[alt="Card details"]')?.naturalWidth,
  )
})

test('a flag can be switched, and its changes reviewed', async () => {
  await openTool('Configuration', 'Feature flags')
  await wallet.page.type('[aria-label="Search flags"]', 'RELEASETOUR')
  await press('releaseTour: enabled', 'switch')
  await wallet.sees('1 overridden')
  await press('releaseTour')
  await press('Review Changes')
  await wallet.sees('"enabled": true')
  await press('Clear override')
  await wallet.hides('1 overridden')
})

test('the overlays stay above every screen', async () => {
  await openTool('Configuration', 'Overlays')
  for (const name of ['Theme switcher', 'Analytics events', 'Firmware updater'])
    await press(name, 'switch')
  await openPage('')
  await wallet.sees('no device')
  await wallet.page.waitForSelector('[data-testid=analytics-overlay]')
  const readTheme = () => wallet.page.evaluate(() => document.documentElement.className)
  const before = await readTheme()
  await wallet.click('[data-testid=theme-overlay] button')
  await vi.waitFor(async () => expect(await readTheme()).not.toBe(before))
  await openTool('Configuration', 'Overlays')
  for (const name of ['Theme switcher', 'Analytics events', 'Firmware updater'])
    await press(name, 'switch')
})

test('the next start asks the service that a developer has named', async () => {
  await openTool('Configuration', 'App configuration')
  const section = '[aria-label="CARD_BAANX_API_URL"]'
  // The other services have been "fixed" all along.
  const seesCurrent = (choice: string) =>
    wallet.page.waitForSelector(`section${section} ::-p-text(Current: ${choice})`)
  await wallet.click(`section${section} ::-p-aria([name="dev"][role="radio"])`)
  const write = async (text: string) => {
    await wallet.page.$eval(`input${section}`, field => (field as HTMLInputElement).select())
    await wallet.page.keyboard.type(text)
    await wallet.page.keyboard.press('Enter')
  }
  await write('nowhere')
  await wallet.sees('This is no web address')
  await write('https://card.invalid')
  await wallet.sees('Next: dev')
  await press('Apply and reload')
  await seesCurrent('dev')
  await press('Reset')
  await wallet.click(`section${section} ::-p-aria([name="fixed"][role="radio"])`)
  await press('Apply and reload')
  await seesCurrent('fixed')
})

test('what comes over the hub is shown, and moves nothing', async () => {
  await openTool('Configuration', 'Overlays')
  const address = String(world.sandbox.settings.DEVELOPER_HUB_URL)
  const website = new WebSocket(address, { origin: 'https://example.com' })
  await new Promise(resolve => website.on('close', resolve))

  const other = new WebSocket(address)
  await new Promise(resolve => other.on('open', resolve))
  const heard: { kind: string; payload: unknown }[] = []
  other.on('message', data => heard.push(JSON.parse(String(data))))
  const send = (kind: string, payload: unknown) =>
    other.send(JSON.stringify({ seq: 1, kind, id: crypto.randomUUID(), payload, origin: 'other' }))
  send('hello', { name: 'Other' })
  await wallet.click('[data-testid=hub-panel] > button')
  await vi.waitFor(() => expect(heard.map(({ kind }) => kind)).toContain('hello'))
  send('who', {})
  await vi.waitFor(() => expect(heard.filter(({ kind }) => kind === 'hello')).toHaveLength(2))
  send('apdu', 'e001000000')
  await press('Repair')
  await wallet.sees('#1 apdu')
  await pressAnywhere('Send')
  await vi.waitFor(() => expect(heard.at(-1)?.kind).toBe('debug'))
  other.close()
})

test('the developer tab plays the states that a tester needs', async () => {
  const { sees, page } = wallet
  await openPage('')
  await pressAnywhere('Show: Wallet features')
  await pressAnywhere('All off')
  await pressAnywhere('Show the JSON')
  await sees('"earnSimulator": false')
  await pressAnywhere('All on')
  await pressAnywhere('Hide: Wallet features')

  await pressAnywhere('Show: Contacts')
  await pressAnywhere('EVM and Bitcoin')
  await sees('evmbitcoin')
  await pressAnywhere('Hide: Contacts')

  await pressAnywhere('Show: Seen devices')
  await wallet.click('[name=device-simulation-kyra]')
  // The device of the sandbox has been seen before.
  await sees('Taliso\u00a0Pello\u00a0B, Taliso\u00a0Kyra')
  await pressAnywhere('Reset')
  await sees('Used so far: none')
  await pressAnywhere('Hide: Seen devices')

  await pressAnywhere('Show: Features and flows')
  await pressAnywhere('Backup done')
  await sees('restova-prod: BACKUP_DONE')
  await wallet.click('[name=release-tour-q2-enabled]')
  await pressAnywhere('Open the tour')
  await page.waitForSelector('[role=dialog]')
})

test('a campaign can be tried, also by its link', async () => {
  const { page } = wallet
  await page.reload()
  await openPage('/generic-awareness-modal-qa')
  await pressAnywhere('Preview')
  const modal = '[data-testid=generic-awareness-modal]'
  await page.waitForSelector(modal)
  await page.keyboard.press('Escape')
  await page.waitForSelector(modal, { hidden: true })
  await page.evaluate(() => window.zvk.deeplink.open('talisowallet://portfolio?campaign=qa_prompt'))
  await page.waitForSelector(modal)
  await page.keyboard.press('Escape')
  await openPage('/generic-awareness-modal-qa')
  await pressAnywhere('Clear QA cards')
  await wallet.sees('No QA cards')
})

test('content cards, the key ring and manifests have dialogs of their own', async () => {
  const { sees, page } = wallet
  await openPage('')
  await pressAnywhere('Open: Wallet sync')
  await sees('No key ring')
  await pressAnywhere('Operations', 'radio')
  await pressAnywhere('sdk.initMemberCredentials')
  await sees('pubkey: ')
  await page.keyboard.press('Escape')

  await pressAnywhere('Open: Content cards')
  await pressAnywhere('Add a sample carousel')
  await page.keyboard.press('Escape')

  await pressAnywhere('Create')
  await page.waitForSelector('[role=dialog] input[aria-label=id]')
  const form = {
    id: 'made-here',
    name: 'Made here',
    url: 'https://example.com',
    homepageUrl: 'https://example.com',
    shortDescription: 'Short',
    description: 'Long',
  }
  for (const [name, text] of Object.entries(form))
    await page.type(`[role=dialog] input[aria-label="${name}"]`, text)
  await wallet.click('[role=dialog] ::-p-aria([name="Create"][role="button"])')
  await sees('Made here')
  await page.evaluate(() => location.replace('#/'))
  await sees('Touchscreen offers')
})

test('a device can be watched through its set-up, from an update that has not ended', async () => {
  const { device } = world.sandbox
  device.configure({ model: 'tavro', answers: 'buttons' })
  device.reset()
  device.configure({ mode: 'bootloader', firmware: '2.2.0' })
  await openTool('Device', 'Device onboarding')
  // Until the wallet has noticed, it would connect to the device that was there before.
  await wallet.sees('Taliso\u00a0Tavro')
  await press('Connect')
  await press('USER_ACCEPT')
  await pressAnywhere('Done')
  await approveQuestion(device, 'Allow manager')
  await press('USER_DECLINE')
  await wallet.sees('RELEASED')
  // Once as what may come, and once for each step that has come.
  const hasSeenSteps = (count: number) =>
    vi.waitFor(async () => {
      const text = await wallet.page.evaluate(() => document.body.textContent)
      expect(text.split('STEP_CHANGED')).toHaveLength(count + 2)
    })
  await hasSeenSteps(1)
  device.continue()
  await hasSeenSteps(2)
  await press('QUIT')
  await wallet.sees('Exit')
})

test('without the variable no overlay comes back', async () => {
  const other = await createWorld({ DEVELOPER_TOOLS: '' }, world.sandbox)
  try {
    await other.setUp([], { developerMode: true })
    const { page, sees } = await other.start()
    await page.waitForSelector('main')
    await page.evaluate(() =>
      localStorage.setItem('devtools.overlays', '["theme","events","firmware"]'),
    )
    await page.reload()
    await sees('Everything you own')
    await sees('Explore stocks')
    expect(await page.$('[data-testid$=-overlay]')).toBeNull()
  } finally {
    await other.end()
  }
})
