import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type { Chain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { findChain } from '#sandbox/families/bitcoin/chain/chains.ts'
import { getFaucetAddress } from '#sandbox/families/bitcoin/chain/faucet.ts'
import { makeStoredAccounts } from '#sandbox/wallets.ts'
import { approveQuestion, findQuestion, findQuestionBehindApps } from './device-questions.ts'
import { type EmbeddedApp, findApp, leaveApp, openApp } from './embedded-app.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

type Account = { id: string; address: string; balance: string }

let world: WalletWorld
let wallet: RunningWallet
let chain: Chain
let app: EmbeddedApp
let accountId: string
let recipient: string

beforeAll(async () => {
  chain = (await findChain('bitcoin')) as Chain
  recipient = getFaucetAddress(chain.rules)
  world = await createWorld()
  world.sandbox.device.configure({ answers: 'buttons', apps: ['Bitcoin'] })
  await world.setUp(makeStoredAccounts({ accounts: 1, operationsEach: 0 }, 0))
  wallet = await world.start()
  await wallet.sees('16.33')
  app = await openApp(wallet.page, 'wallet-api-tools')
})
afterAll(() => world?.end())

const asked = (title: string) => findQuestion(world.sandbox.device, title)
const approve = (title: string) => approveQuestion(world.sandbox.device, title)
const click = (selector: string) => wallet.click(selector)

const next = '::-p-aria(Continue[role="button"])'

/** Every dialog says who asks. */
const seesAsker = async (name = 'Wallet API tools') => {
  await wallet.sees('Asked by 127.0.0.1:')
  await wallet.sees(`(${name})`)
}

async function refuse(method: string, params?: object): Promise<string> {
  const answer = app.ask(method, params).catch(String)
  await seesAsker()
  await click('[role=dialog] ::-p-aria(Close)')
  await wallet.hides('Asked by')
  return String(await answer)
}

async function pickAccount(): Promise<void> {
  await click('[data-testid=asset-item-ticker-btc]')
  await click('[data-testid="account-row-Bitcoin 1"]')
}

/** From the summary to what the device shows. */
async function review(): Promise<string[]> {
  await click('#sign-summary-continue-button')
  return findQuestionBehindApps(world.sandbox.device, 'Review transaction')
}

function describePayment(amount: string) {
  return { accountId, transaction: { family: 'bitcoin', amount, recipient } }
}

test('an app speaks with the device that is plugged in once the user lets it', async () => {
  expect(await refuse('device.open')).toContain('Interrupted by user')
  const opened = app.ask<{ transportId: string }>('device.open')
  await seesAsker()
  await click(next)
  const { transportId } = await opened
  expect(await app.ask('device.exchange', { transportId, apduHex: 'b001000000' })).toEqual({
    responseHex: expect.stringMatching(/9000$/),
  })
  await app.ask('device.close', { transportId })
})

test('an app gets the account that the user picks, and an address that the device confirms', async () => {
  expect(await refuse('account.request')).toContain('Canceled by user')
  const picked = app.ask<{ rawAccount: Account }>('account.request')
  await seesAsker()
  await pickAccount()
  const { rawAccount } = await picked
  expect(rawAccount.balance).toBe('1633000000')
  accountId = rawAccount.id

  expect(await refuse('account.receive', { accountId })).toContain('Canceled by user')
  const shown = app.ask('account.receive', { accountId })
  await approve('Open Bitcoin')
  await asked('Verify address')
  await wallet.sees(rawAccount.address)
  world.sandbox.device.approve()
  await click(next)
  expect(await shown).toEqual({ address: rawAccount.address })
})

test('an app reads the feature flags of its manifest', async () => {
  const featureFlagIds = ['stakePrograms', 'unheardOf']
  expect(await app.ask('custom.featureFlags.get', { featureFlagIds })).toEqual({
    features: { stakePrograms: expect.objectContaining({ enabled: true }), unheardOf: null },
  })
})

test('a message is shown, and signed only on the device', async () => {
  const message = '<b>Pay me</b>'
  const request = { accountId, message }
  expect(await refuse('message.sign', request)).toContain('interrupted by user')

  const answer = app.ask('message.sign', request)
  await seesAsker()
  await wallet.sees(message)
  await click('#sign-message-continue-button')
  await approve('Sign message')
  expect(await answer).toEqual({ signature: expect.stringMatching(/./) })
})

test('a payment is shown and sent; refused on the device, it is not', async () => {
  expect(await refuse('transaction.signAndBroadcast', describePayment('1000'))).toContain(
    'interrupted by user',
  )
  const answer = app.ask('transaction.signAndBroadcast', describePayment('50000000'))
  await seesAsker()
  await click(next)
  await wallet.sees(recipient)
  expect(await review()).toContain(`0.5 BTC to ${recipient}`)
  world.sandbox.device.refuse()
  await wallet.sees('You refused on your device')
  expect(chain.listWaiting()).toEqual([])
  await click('::-p-aria(Try again[role="button"])')
  await review()
  world.sandbox.device.approve()
  const [sent] = await vi.waitFor(() => {
    expect(chain.listWaiting()).toHaveLength(1)
    return chain.listWaiting()
  })
  expect(await answer).toEqual({ transactionHash: expect.stringMatching(/^[0-9a-f]{64}$/) })
  expect(sent).toBeDefined()
  await wallet.sees('Transaction sent')
  chain.mine()
})

test('nothing is signed for a page that is loaded anew, has crashed or was left meanwhile', async () => {
  const { page, sees } = wallet
  const ask = async () => {
    app.ask('transaction.signAndBroadcast', describePayment('1000')).catch(() => undefined)
    await seesAsker()
  }
  await ask()
  await app.run('void setTimeout(() => location.reload())')
  await wallet.hides('Asked by')

  app = await findApp(page)
  await ask()
  await app.crash()
  await wallet.hides('Asked by')
  await sees('This app has crashed')
  await click('::-p-text(Reload)')

  app = await findApp(page)
  await ask()
  await click(next)
  await review()
  await leaveApp(page)
  await wallet.hides('Asked by')
  world.sandbox.device.approve()
  expect(chain.listWaiting()).toEqual([])
})

test('an app of the older interface gets what the user chooses, and has a payment sent', async () => {
  app = await openApp(wallet.page, 'sandbox-older-app')
  expect(await app.ask('listAccounts')).toEqual([])
  await app.run(`{
    const form = [...document.forms].find(({ textContent }) => textContent.endsWith('Pay'))
    form.Recipient.value = '${recipient}'
    form.Amount.value = '0.5'
    form.requestSubmit()
  }`)
  await seesAsker('Older app')
  await click('[data-testid="account-row-Bitcoin 1"]')
  await click(next)
  expect(await review()).toContain(`0.5 BTC to ${recipient}`)
  world.sandbox.device.approve()
  await wallet.sees('Transaction sent')
  expect(chain.listWaiting()).toHaveLength(1)
  expect(await app.ask('listAccounts')).toMatchObject([{ name: 'Bitcoin 1' }])
  await expect(app.ask('startExchange', { exchangeType: 0 })).rejects.toThrow('permission denied')
  chain.mine()
})

test('coins are bought, and arrive', async () => {
  world.sandbox.device.unplug() // or it is connected before anybody can go on without it
  app = await openApp(wallet.page, 'sandbox-broker')
  void app.run(`document.querySelector('button').click()`)
  await seesAsker('Sandbox Broker')
  await pickAccount()
  await click('[data-testid=receive-connect-device-skip-device-button]')
  await click(next)
  await vi.waitFor(async () =>
    expect(await app.run(`document.querySelector('output').textContent`)).toContain('"amount"'),
  )
  expect(chain.listWaiting()).toHaveLength(1)
})
