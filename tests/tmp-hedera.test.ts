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
    await tabTo(page, 'send-recipient-input'); await page.keyboard.press('Enter'); await shot('after-enter'); if (!memo) { await pressAt(page, 'Send without') }
    await tabTo(page, 'send-amount-input'); await page.keyboard.type(amount); await shot('amount')
    await tabTo(page, 'send-review-button'); await page.keyboard.press('Enter')
  }
  await step('receive', async () => { await pressAt(page, 'Receive'); await shot('r-assets'); await pressAt(page, 'asset-item-ticker-hbar'); await pressAt(page, 'Continue'); await shot('r1'); await approveQuestion(device, 'Open Hedera'); await new Promise(r => setTimeout(r, 1500)); if (device.screen().question) device.approve(); await shot('r2'); await page.setViewport({ width: 1024, height: 1100 }); await shot('r3'); await page.setViewport({ width: 1024, height: 768 }); await pressAt(page, 'Close') })
  await step('wave', async () => { await pay('wave', '0.0.3456789', '5'); await approveQuestion(device, 'Open Hedera').catch(() => undefined); console.log(await findQuestion(device, 'Sign transaction')); await shot('device'); device.approve(); await sees('on its way'); await shot('sent'); await pressAt(page, 'Close'); await new Promise(r => setTimeout(r, 9000)); await page.evaluate(() => location.replace('#/accounts')); await click('main ::-p-text(Hedera 1)'); await page.setViewport({ width: 1024, height: 1700 }); await shot('after') })
}, 400000)
