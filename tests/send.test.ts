import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type { Chain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { findChain } from '#sandbox/families/bitcoin/chain/chains.ts'
import { getFaucetAddress } from '#sandbox/families/bitcoin/chain/faucet.ts'
import { makeStoredAccounts } from '#sandbox/wallets.ts'
import { pickFromMenu, pressAt, tabTo } from './keyboard.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
let wallet: RunningWallet
let chain: Chain
let recipient: string

beforeAll(async () => {
  chain = (await findChain('bitcoin')) as Chain
  recipient = getFaucetAddress(chain.rules)
  world = await createWorld()
  world.sandbox.device.configure({ answers: 'buttons', apps: ['Bitcoin'] })
  wallet = await world.start()
  // The account of the device, not yet in step with its chain.
  const accounts = makeStoredAccounts({ accounts: 1, operationsEach: 0 }, 0)
  await wallet.page.evaluate(async accounts => {
    await window.zvk.db.setKey('app', 'accounts', accounts)
    await window.zvk.db.setKey('app', 'settings', { hasCompletedOnboarding: true })
  }, accounts)
  await wallet.page.reload()
  await wallet.sees('16.33')
})
afterAll(() => world?.end())

test('sends with a typed fee by keyboard alone, then shows it as pending and as confirmed', async () => {
  const { page, sees } = wallet
  await review('0.5', async () => {
    await pressAt(page, 'send-fee-selector')
    await pickFromMenu(page, 'send-custom-fees')
    await tabTo(page, 'send-custom-fee-feePerByte')
    await page.keyboard.press('Backspace')
    await page.keyboard.type('25')
    await pressAt(page, 'send-custom-fees-confirm')
  })
  await approve('Open Bitcoin')
  await sees('Check and sign')
  // 144 virtual bytes, at 25 satoshis each.
  expect(await asked('Review transaction')).toEqual([
    `0.5 BTC to ${recipient}`,
    'Fees 0.000036 BTC',
  ])
  await sees(recipient)
  world.sandbox.device.approve()

  await sees('It is on its way')
  expect(chain.listWaiting()).toHaveLength(1)
  await pressAt(page, 'Close')
  await sees('Not confirmed yet')

  chain.mine()
  await pressAt(page, 'Up to date')
  await page.waitForFunction(() => !document.body.textContent.includes('Not confirmed yet'))
})

test('takes a refusal on the device, and signs at the second try', async () => {
  await review('0.1')
  await asked('Review transaction')
  world.sandbox.device.refuse()
  await wallet.sees('You refused on your device')
  expect(chain.listWaiting()).toEqual([])

  await pressAt(wallet.page, 'Try again')
  await approve('Review transaction')
  await wallet.sees('It is on its way')
  await pressAt(wallet.page, 'Close')
})

test('sends nothing when the device is unplugged or the user leaves while it signs', async () => {
  const { page, sees } = wallet
  const { device } = world.sandbox
  const sent = chain.listWaiting().length
  await review('0.2')
  await asked('Review transaction')
  device.unplug()
  await sees('The connection to your device was lost')
  await sees('Nothing was sent')

  device.plug()
  await pressAt(page, 'Try again')
  await approve('Open Bitcoin')
  await asked('Review transaction')
  await pressAt(page, 'Close')
  device.approve()

  await review('0.3')
  expect(await asked('Review transaction')).toContain(`0.3 BTC to ${recipient}`)
  expect(chain.listWaiting()).toHaveLength(sent)
})

/** From the portfolio to the device. */
async function review(amount: string, changeFee?: () => Promise<void>): Promise<void> {
  const { page } = wallet
  await pressAt(page, 'Send')
  await page.waitForSelector('[data-testid="asset-item-ticker-btc"]')
  await pressAt(page, 'asset-item-ticker-btc')
  await page.waitForSelector('[data-testid="account-row-Bitcoin 1"]')
  await pressAt(page, 'account-row-Bitcoin 1')
  await page.waitForSelector('[data-testid="send-recipient-input"]')
  await page.keyboard.type(recipient)
  await page.waitForSelector('[data-testid="send-matched-address-button"]:not([aria-disabled])')
  await pressAt(page, 'send-matched-address-button')
  await page.waitForSelector('[data-testid="send-amount-input"]')
  await page.keyboard.type(amount)
  await changeFee?.()
  await page.waitForSelector('[data-testid="send-review-button"]:not([aria-disabled], :disabled)')
  await pressAt(page, 'send-review-button')
}

/** What the device shows as soon as it asks this. */
async function asked(title: string): Promise<string[]> {
  return vi.waitFor(() => {
    const { question } = world.sandbox.device.screen()
    expect(question?.title).toBe(title)
    return question?.lines.map(line => line.replaceAll('\u00a0', ' ')) ?? []
  }, 10_000)
}

async function approve(title: string): Promise<void> {
  await asked(title)
  world.sandbox.device.approve()
}
