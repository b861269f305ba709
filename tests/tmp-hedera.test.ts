import { onTestFinished, test, vi } from 'vitest'
import { friend } from '#sandbox/families/hedera.ts'
import { findDeviceAccount } from './device-account.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { pressAt, tabTo } from './keyboard.ts'
import { createWorld } from './wallet-world.ts'

test('look', async () => {
  const world = await createWorld()
  onTestFinished(async () => { await world.end(); vi.useRealTimers() })
  const { device } = world.sandbox
  device.configure({ answers: 'buttons', apps: ['Hedera'] })
  await world.setUp([await findDeviceAccount('hedera')], { theme: process.env.DARK ? 'dark' : 'light' })
  const { page, click, sees } = await world.start()
  await page.setViewport({ width: 1024, height: 768 })
  page.on('pageerror', e => console.log('PERR', String(e)))
  let n = 0
  const shot = async (name: string) => { await new Promise(r => setTimeout(r, 1200)); await page.screenshot({ path: `/tmp/hd/s${String(++n).padStart(2, '0')}-${name}.png` as `${string}.png` }) }
  const step = async (name: string, run: () => Promise<unknown>) => { try { await run() } catch (e) { await shot(`FAIL-${name}`); throw e } }
  const pay = async (ticker: string, recipient: string, amount: string, memo?: string) => {
    await pressAt(page, 'Send'); await shot('assets')
    await pressAt(page, `asset-item-ticker-${ticker}`); await shot('accounts')
    await pressAt(page, 'account-row-Hedera 1')
    await tabTo(page, 'send-recipient-input'); await page.keyboard.type(recipient)
    await page.waitForSelector('[data-testid=send-recipient-step][data-recipient-validation=settled]')
    await shot('recipient')
    if (memo) { const input = await page.$('[data-testid*=memo] input, input[data-testid*=memo]'); await input?.type(memo); await shot('memo') }
    await tabTo(page, 'send-recipient-input'); await page.keyboard.press('Enter'); await shot('after-enter')
    await tabTo(page, 'send-amount-input'); await page.keyboard.type(amount); await shot('amount')
    await tabTo(page, 'send-review-button'); await page.keyboard.press('Enter')
  }
  await step('hbar', async () => { await pay('hbar', friend, '12', 'Customer 7'); await approveQuestion(device, 'Open Hedera'); console.log(await findQuestion(device, 'Sign transaction')); await shot('device'); device.approve(); await sees('on its way'); await shot('sent'); await pressAt(page, 'Close') })
  await step('toll', async () => { await pay('toll', friend, '5'); console.log(await findQuestion(device, 'Sign transaction')); await shot('device'); device.approve(); await new Promise(r => setTimeout(r, 3000)); await shot('failed'); await pressAt(page, 'Close') })
}, 400000)
