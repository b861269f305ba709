import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { delay } from '#core/async/retry.ts'
import type { Chain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { findChain } from '#sandbox/families/bitcoin/chain/chains.ts'
import { getFaucetAddress } from '#sandbox/families/bitcoin/chain/faucet.ts'
import { makeStoredAccounts } from '#sandbox/wallets.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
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
  // The account of the device, not yet in step with its chain.
  await world.setUp(makeStoredAccounts({ accounts: 1, operationsEach: 0 }, 0))
  wallet = await world.start()
  await wallet.sees('16.33')
})
afterAll(() => world?.end())

test('sends with a typed fee by keyboard alone, and shows it as pending until it is confirmed', async () => {
  const { page, sees, close } = wallet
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
  // With a zoom of 200 %, too, the address can be compared.
  await page.setViewport({ width: 640, height: 400 })
  const findLowerEdge = (address: Element) => address.getBoundingClientRect().bottom
  expect(await page.$eval('[data-testid=reviewed-recipient]', findLowerEdge)).toBeLessThan(400)
  await page.setViewport(null)
  world.sandbox.device.approve()

  await sees('It is on its way')
  expect(chain.listWaiting()).toHaveLength(1)
  await pressAt(page, 'Close')
  await sees('Not confirmed yet')
  await close()

  wallet = await world.start()
  await wallet.sees('Not confirmed yet')
  chain.mine()
  await pressAt(wallet.page, 'Up to date')
  await wallet.hides('Not confirmed yet')
})

test('a link that a web page opens does not change whom the user is paying', async () => {
  const { page } = wallet
  const open = (link: string) => page.evaluate(url => window.zvk.deeplink.open(url), link)
  const thief = 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kv8f3t4'
  await chooseRecipient(() => open(`talisowallet://send?recipient=${thief}`))
  await open(`talisowallet://send?currency=bitcoin&recipient=${thief}&amount=0.5`)
  // Links are followed one after the other.
  await open('talisowallet://market')
  await page.waitForFunction(() => location.hash === '#/market')
  const field = '[data-testid=send-recipient-input]'
  expect(await page.$eval(field, input => (input as HTMLInputElement).value)).toBe(recipient)
  await pressAt(page, 'Close')
  await open('talisowallet://portfolio')
  await page.waitForFunction(() => location.hash === '#/')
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

test.each([
  ['as soon as the network has it', 0],
  ['a second later', 1000],
])('a payment is known, and made once, when the wallet is killed %s', async (_when, wait) => {
  chain.mine()
  await pressAt(wallet.page, 'Up to date')
  await wallet.hides('Not confirmed yet')
  await review('0.1')
  await approve('Review transaction')
  const isSent = () => expect(chain.listWaiting()).toHaveLength(1)
  await vi.waitFor(isSent, { interval: 5 })
  await delay(wait)
  await wallet.kill()

  wallet = await world.start()
  await wallet.sees('Not confirmed yet')
  isSent()
})

test('sends nothing when the device is unplugged or the user leaves while it signs', async () => {
  const { page, sees } = wallet
  const { device } = world.sandbox
  chain.mine()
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
  expect(chain.listWaiting()).toEqual([])
})

async function chooseRecipient(whileChoosing?: () => Promise<void>): Promise<void> {
  const { page } = wallet
  await pressAt(page, 'Send')
  await whileChoosing?.()
  await pressAt(page, 'asset-item-ticker-btc')
  await pressAt(page, 'account-row-Bitcoin 1')
  await tabTo(page, 'send-recipient-input')
  await page.keyboard.type(recipient)
  await page.waitForSelector('[data-testid=send-recipient-step][data-recipient-validation=settled]')
}

/** From the portfolio to the device. */
async function review(amount: string, changeFee?: () => Promise<void>): Promise<void> {
  const { page } = wallet
  await chooseRecipient()
  await page.keyboard.press('Enter')
  await tabTo(page, 'send-amount-input')
  await page.keyboard.type(amount)
  await changeFee?.()
  await tabTo(page, 'send-review-button')
  await tabTo(page, 'send-amount-input')
  await page.keyboard.press('Enter')
}

const asked = (title: string) => findQuestion(world.sandbox.device, title)
const approve = (title: string) => approveQuestion(world.sandbox.device, title)
