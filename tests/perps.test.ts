import { afterEach, expect, test, vi } from 'vitest'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { findDeviceAccount } from './device-account.ts'
import { findQuestionBehindApps } from './device-questions.ts'
import { findApp } from './embedded-app.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

vi.setConfig({ testTimeout: 120_000 })

let world: WalletWorld
afterEach(() => world?.end())

test('money goes to the perpetual exchange, buys something there and comes back', async () => {
  const account = await findDeviceAccount('arbitrum')
  world = await createWorld()
  const { device } = world.sandbox
  device.configure({ answers: 'buttons', apps: ['Exchange', 'Ethereum', 'Hyperliquid'] })
  await world.setUp([account], { theme: process.env.THEME ?? 'light' })
  const wallet = await world.start()
  const { page } = wallet
  const sees = (t: string) =>
    wallet.sees(t).catch(async e => {
      await shot('failed')
      throw e
    })
  const shot = async (name: string) => {
    if (!process.env.SHOTS) return
    await new Promise(r => setTimeout(r, 500))
    await page.screenshot({ path: `${process.env.SHOTS}/${name}.png` })
  }
  const click = (selector: string) => page.locator(selector).click()
  await page.waitForSelector('nav')
  await page.evaluate(() => location.replace('#/perps'))
  const app = await findApp(page)
  const start = async (title: string) => {
    await app.run(`[...document.querySelectorAll('button')]
      .find(button => button.textContent === ${JSON.stringify(title)}).click()`)
    await shot(`${title}-pick`)
    await click('[data-testid^="account-row-"]')
  }
  const answer = (part: string) =>
    vi.waitFor(
      async () =>
        expect(await app.run(`document.querySelector('output').textContent`)).toContain(part),
      { timeout: 20_000 },
    )

  await start('Deposit')
  await page.locator('[role=dialog] input').fill('100')
  await sees('99 USDC will arrive')
  await shot('deposit-form')
  await click('::-p-aria(Review[role="button"])')
  const terms = await findQuestionBehindApps(device, 'Swap')
  await shot('deposit-terms')
  console.log(terms)
  device.approve()
  console.log(await findQuestionBehindApps(device, 'Sign transaction'))
  device.approve()
  await sees('Your deposit is on its way')
  await shot('deposit-done')
  await answer('swapId')
  await (await findChain('arbitrum')).mine()
  await click('::-p-text(See details)')
  await sees('Completed')
  await shot('deposit-status')
  await click('[role=dialog] ::-p-aria(Close)')

  await start('Order')
  console.log(await findQuestionBehindApps(device, 'Sign order'))
  await shot('order')
  device.approve()
  await answer('"placed": 1')

  await start('Withdraw')
  await page.locator('[role=dialog] input').fill('50')
  await sees('You get 49.5 USDC')
  await shot('withdraw-form')
  await click('::-p-aria(Review[role="button"])')
  console.log(
    await findQuestionBehindApps(device, 'Sign message').catch(async e => {
      await shot('failed')
      throw e
    }),
  )
  await shot('withdraw-sign')
  device.approve()
  await answer('"paidOut": "49.5"')
})
