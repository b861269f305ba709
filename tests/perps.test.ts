import { afterEach, expect, test, vi } from 'vitest'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { swapService } from '#sandbox/families/exchange/swap-service.ts'
import { failure } from '#sandbox/service.ts'
import { findDeviceAccount } from './device-account.ts'
import { findQuestionBehindApps } from './device-questions.ts'
import { findApp, untilClicksCount } from './embedded-app.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

/** The next one that a swap provider would make. */
function refuseOneOffer(): void {
  const answer = swapService.answer.bind(swapService)
  const spy = vi.spyOn(swapService, 'answer').mockImplementation(request => {
    if (!request.url.endsWith('/v5/swap')) return answer(request)
    spy.mockRestore()
    return failure(400, 'not now')
  })
}

let world: WalletWorld
afterEach(() => world?.end())

test('money goes to the perpetual exchange, orders are signed, and money comes back', async () => {
  const account = await findDeviceAccount('arbitrum')
  world = await createWorld({ LC_ALL: 'de_DE.UTF-8' }) // where amounts have a comma
  const { device } = world.sandbox
  device.configure({ answers: 'buttons', apps: ['Exchange', 'Ethereum', 'Hyperliquid'] })
  await world.setUp([account])
  const { page, click, sees } = await world.start()
  await page.waitForSelector('nav')
  // As from the catalogue, or by a link.
  await page.evaluate(() => location.replace('#/platform/perps-kova-app'))
  const app = await findApp(page)
  const start = async (title: string) => {
    await app.run(`[...document.querySelectorAll('button')]
      .find(button => button.textContent === ${JSON.stringify(title)}).click()`)
    await click('[data-testid^="account-row-"]')
  }
  const fill = async (amount: string) => {
    const field = page.locator('[role=dialog] input')
    await field.wait()
    await untilClicksCount(page)
    await field.fill(amount)
  }
  const answers = (part: string) =>
    vi.waitFor(async () =>
      expect(await app.run(`document.querySelector('output').textContent`)).toContain(part),
    )
  const approve = async (title: string, ...lines: string[]) => {
    expect(await findQuestionBehindApps(device, title)).toEqual(expect.arrayContaining(lines))
    device.approve()
  }

  await start('Deposit')
  await fill('100')
  await sees('99 USDC will arrive')
  refuseOneOffer()
  await click('::-p-aria(Review[role="button"])')
  const approval = findQuestionBehindApps(device, 'Swap')
  await sees('The service refused the request')
  await click('::-p-aria(Try again[role="button"])')
  await approval
  await sees('you accept the terms of use of SwapKit')
  await approve('Swap', 'Send 100 USDC', 'Get 99 USDC', 'Through SwapKit')
  await approve('Sign transaction', 'Amount: 100 USDC', 'Network: Arbitrum')
  await sees('Your deposit is on its way')
  await answers('"swapId"')
  await (await findChain('arbitrum')).mine()
  await click('::-p-text(View details)')
  await sees('Completed')
  await click('[role=dialog] ::-p-aria(Close)')

  await start('Order')
  await findQuestionBehindApps(device, 'Sign order')
  device.refuse()
  await answers('Refused')
  await start('Order')
  await approve('Sign order', 'Buy 0.1 ETH', 'At 2000')
  await answers('"placed": 1')

  await start('Withdraw')
  await fill('50')
  await sees('You get 49,5 USDC')
  await click('::-p-aria(Review[role="button"])')
  await approve('Sign message', 'Withdraw dollars: 50', `To: ${account.data.freshAddress}`)
  await answers('"paidOut": "49.5"')
})
