import { afterEach, expect, test } from 'vitest'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { findDeviceAccount } from './device-account.ts'
import { approveQuestion, findQuestionBehindApps } from './device-questions.ts'
import { findApp, leaveApp } from './embedded-app.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

const recipient = '0x000000000000000000000000000000000000dEaD'

let world: WalletWorld
afterEach(() => world?.end())

test('a page of Ethereum gets the chosen account, pays and signs in', async () => {
  const account = await findDeviceAccount('ethereum')
  world = await createWorld()
  const { device } = world.sandbox
  device.configure({ answers: 'buttons', apps: ['Ethereum'] })
  await world.setUp([account])
  const { page, click, sees } = await world.start()
  const approve = (title: string) => approveQuestion(device, title)

  await page.waitForSelector('nav')
  await leaveApp(page)
  await page.evaluate(() => location.replace('#/platform/sandbox-dapp'))
  await sees('Asked by 127.0.0.1:')
  await sees('(Sandbox Dapp)')
  await click('[data-testid="network-item-name-Ethereum"]')
  await click('[data-testid="account-row-Ethereum 1"]')
  const app = await findApp(page)
  const request = (method: string, ...params: unknown[]) =>
    app.run(`ethereum.request(${JSON.stringify({ method, params })})`)
  const [from] = (await request('eth_accounts')) as string[]
  expect(from).toBe(account.data.freshAddress)

  const value = '0x16345785d8a0000' // 0.1 ETH
  const sent = request('eth_sendTransaction', { from, to: recipient, value })
  await sees('Sign a transaction')
  await click('::-p-aria(Continue[role="button"])')
  await click('#sign-summary-continue-button')
  expect(await findQuestionBehindApps(device, 'Sign transaction')).toContain('Amount: 0.1 ETH')
  device.approve()
  const hash = await sent
  const chain = await findChain('ethereum')
  expect(chain.listWaiting().map(({ hash }) => hash)).toContain(hash)

  const signature = request('personal_sign', 'Sign in', from)
  await sees('Sign in')
  await click('#sign-message-continue-button')
  await approve('Sign message')
  expect(await signature).toMatch(/^0x[0-9a-f]{130}$/)
})
