import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type { Chain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { findChain } from '#sandbox/families/bitcoin/chain/chains.ts'
import { makeStoredAccounts } from '#sandbox/wallets.ts'
import { findQuestionBehindApps } from './device-questions.ts'
import { type EmbeddedApp, findApp } from './embedded-app.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
let wallet: RunningWallet
let chain: Chain
let app: EmbeddedApp

beforeAll(async () => {
  chain = (await findChain('bitcoin')) as Chain
  world = await createWorld()
  const apps = ['Exchange', 'Bitcoin', 'XRP']
  world.sandbox.device.configure({ answers: 'buttons', apps })
  await world.setUp(makeStoredAccounts({ accounts: 2, operationsEach: 0 }, 0))
  wallet = await world.start()
  await wallet.sees('16.33')
})
afterAll(() => world?.end())

const click = (selector: string) => wallet.click(selector)
const press = (title: string) =>
  void app.run(`[...document.querySelectorAll('button')]
    .find(button => button.textContent === ${JSON.stringify(title)}).click()`)
const readAnswer = () => app.run<string>(`document.querySelector('output').textContent`)
const openPage = (path: string) => wallet.page.evaluate(hash => location.replace(hash), `#${path}`)

async function pickAccount(ticker: string, name: string): Promise<void> {
  await click(`[data-testid=asset-item-ticker-${ticker}]`)
  await click(`[data-testid="account-row-${name}"]`)
}

const findLater = (title: string) => findQuestionBehindApps(world.sandbox.device, title)

async function askForSwap(): Promise<string[]> {
  press('Swap')
  await pickAccount('btc', 'Bitcoin 1')
  await pickAccount('xrp', 'XRP 1')
  return findLater('Swap')
}

test('the page of the swap lets the user choose the fee', async () => {
  await click('nav ::-p-aria(Swap[role="button"])')
  app = await findApp(wallet.page)
  const picked = app.ask<{ rawAccount: { id: string } }>('account.request')
  await pickAccount('btc', 'Bitcoin 1')
  const { id: fromAccountId } = (await picked).rawAccount
  const fee = app.ask('custom.getFee', { fromAccountId, fromAmount: '0.1', openDrawer: true })
  await wallet.sees('It goes to the network')
  await click('#modals ::-p-text(Fast)')
  await click('#modals ::-p-aria(Continue[role="button"])')
  expect(await fee).toMatchObject({ feesStrategy: 'fast', hasDrawer: true })
})

test('a swap: its terms on the device, the payment, its status and the history', async () => {
  await askForSwap()
  world.sandbox.device.refuse()
  await wallet.sees('You refused on your device')
  await click('[role=dialog] ::-p-aria(Close)')
  await vi.waitFor(async () => expect(await readAnswer()).toContain('Refused'))
  expect(chain.listWaiting()).toEqual([])

  const terms = await askForSwap()
  expect(terms[0]).toBe('Send 0.1 BTC')
  await wallet.sees('Check the exchange on your device')
  await wallet.sees('Changelly gets the Bitcoin from your account Bitcoin 1')
  const received = Number(terms[1]?.split(' ')[1])
  await wallet.sees(`${received.toLocaleString('en', { maximumFractionDigits: 6 })}\u00a0XRP`)
  expect(chain.listWaiting()).toEqual([])
  world.sandbox.device.approve()
  await findLater('Review transaction')
  await wallet.sees('This payment of Bitcoin goes to Changelly')
  world.sandbox.device.approve()

  await wallet.sees('Your swap is on its way')
  expect(chain.listWaiting()).toHaveLength(1)
  await vi.waitFor(async () => expect(await readAnswer()).toContain('"swapId"'))
  await click('::-p-text(View details)')
  await wallet.sees('Sending BTC')
  await click('[role=dialog] ::-p-aria(Close)')

  chain.mine()
  await wallet.page.waitForFunction(() =>
    document.querySelector('main')?.textContent.includes('Completed'),
  )
  await click('main ::-p-text(Changelly)')
  await wallet.sees('XRP received')
  await click('[role=dialog] ::-p-aria(Close)')
})

test('a swap whose payment has just left is in the history when the wallet is killed', async () => {
  await openPage('/swap')
  app = await findApp(wallet.page)
  await askForSwap()
  world.sandbox.device.approve()
  await findLater('Review transaction')
  world.sandbox.device.approve()
  await vi.waitFor(() => expect(chain.listWaiting()).toHaveLength(1), { interval: 20 })
  await wallet.kill()

  wallet = await world.start()
  await openPage('/swap/history')
  await wallet.page.waitForFunction(
    () => document.querySelector('main')?.textContent.match(/Changelly/g)?.length === 2,
  )
  expect(chain.listWaiting()).toHaveLength(1)
  chain.mine()
})

test('a purchase: from the account to a provider and back', async () => {
  await openPage('/exchange')
  app = await findApp(wallet.page)
  press('Buy at the Sandbox Broker')
  await wallet.sees('Back to offers')
  app = await findApp(
    wallet.page,
    `typeof ask === 'function' && location.pathname.endsWith('/buy')`,
  )
  press('Buy')
  await wallet.sees('(Sandbox Broker)')
  await pickAccount('btc', 'Bitcoin 1')
  await click('[data-testid=receive-connect-device-skip-device-button]')
  await click('::-p-aria(Continue[role="button"])')
  await vi.waitFor(async () => expect(await readAnswer()).toContain('"amount"'))
  expect(chain.listWaiting()).toHaveLength(1)

  await wallet.hides('Asked by')
  await click('::-p-text(Back to offers)')
  app = await findApp(
    wallet.page,
    `document.body.textContent.includes('Buy at the Sandbox Broker')`,
  )
})
