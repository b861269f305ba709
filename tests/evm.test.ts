import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { pressAt, tabTo, typeOver } from './keyboard.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

const recipient = '0x000000000000000000000000000000000000dEaD'

let world: WalletWorld
let wallet: RunningWallet

beforeEach(async () => {
  // The chains of the sandbox confirm what has waited for a while. Here it waits for the test.
  vi.setSystemTime(Date.now())
  world = await createWorld()
  world.sandbox.device.configure({ answers: 'buttons', apps: ['Ethereum'] })
})
afterEach(async () => {
  await world?.end()
  vi.useRealTimers()
})

test('an account with tokens is found; a lost payment and a token are sent, sped up and cancelled', async () => {
  await world.setUp()
  wallet = await world.start()
  const { page, sees } = wallet
  await click('main ::-p-aria(Add account[role="button"])')
  await tabTo(page, 'modular-asset-dialog-search-input')
  await page.keyboard.type('ethereum')
  await sees('Ethereum Name Service')
  await pressAt(page, 'asset-item-ticker-eth')
  await pressAt(page, 'network-item-name-Ethereum')
  await approve('Open Ethereum')
  await pressAt(page, 'Add 2 accounts')
  await close('2 accounts added')
  await openAccount('Ethereum 1')
  await sees('250\u00a0USDC')

  const chain = await findChain('ethereum')
  expect(await send('Ethereum', '1.5')).toContain('Amount: 1.5 ETH')
  expect(await send('USD Coin', '20')).toContain('Amount: 20 USDC')

  // The network forgets the first payment, and the second one waits for it.
  const [lost] = chain.listWaiting()
  if (lost) chain.drop(lost.hash)
  await chain.mine()
  expect(chain.listWaiting()).toHaveLength(1)
  // With its fee. Two digits would also find a price that fell.
  await openWaiting('-1.500')
  await sees('Your later transactions wait until the network has confirmed this one')
  expect(await replace('edit-speedup', 'Speed up or cancel')).toContain('Amount: 1.5 ETH')
  await close('Sent with a higher fee')

  await openWaiting('-20\u00a0USDC')
  await sees('An older transaction of this account has to be confirmed first')
  expect(await replace('edit-cancel', 'Cancel this one')).toContain('Amount: 0 ETH')
  await sees('Cancellation sent')
  await chain.mine()
  expect(chain.listWaiting()).toEqual([])
  await close('Cancellation sent')
  await wallet.hides('Not confirmed yet')
  await sees('250\u00a0USDC')
})

const asked = (title: string) => findQuestion(world.sandbox.device, title)
const approve = (title: string) => approveQuestion(world.sandbox.device, title)
const click = (selector: string) => wallet.click(selector)

/** Waits until this text is shown, and closes what shows it. */
async function close(text: string): Promise<void> {
  await wallet.sees(text)
  await click('::-p-aria(Close)')
  await wallet.hides(text)
}

const type = (testId: string, text: string) =>
  typeOver(wallet.page, `[data-testid=${testId}]`, text)

async function openAccount(name: string): Promise<void> {
  await wallet.page.evaluate(() => location.replace('#/accounts'))
  await click(`main ::-p-text(${name})`)
}

/** From the account's page, until the payment is on its way. What the device shows of it. */
async function send(asset: string, amount: string): Promise<string[]> {
  const { page } = wallet
  await click('main ::-p-aria(Send[role="button"])')
  await click(`[role=dialog] ::-p-text(${asset})`)
  await type('send-recipient-input', recipient)
  await page.waitForSelector('[data-testid=send-recipient-step][data-recipient-validation=settled]')
  await page.keyboard.press('Enter')
  await type('send-amount-input', amount)
  await pressAt(page, 'send-review-button')
  const shown = await asked('Sign transaction')
  world.sandbox.device.approve()
  await close('It is on its way')
  return shown
}

const openWaiting = (amount: string) => click(`tbody ::-p-text(${amount})`)

/** From the details of a payment that waits. What the device shows of the other one. */
async function replace(choice: string, link: string): Promise<string[]> {
  await click(`::-p-text(${link})`)
  await click(`[data-testid=${choice}]`)
  await click('#send-recipient-continue-button')
  await click('#send-summary-continue-button')
  const shown = await asked('Sign transaction')
  world.sandbox.device.approve()
  return shown
}
