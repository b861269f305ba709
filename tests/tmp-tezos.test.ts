import { onTestFinished, test, vi } from 'vitest'
import { chain } from '#sandbox/families/tezos.ts'
import { findDeviceAccount } from './device-account.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { createWorld } from './wallet-world.ts'

test('look', async () => {
  const world = await createWorld()
  onTestFinished(async () => { await world.end(); vi.useRealTimers() })
  const { device } = world.sandbox
  device.configure({ answers: 'buttons', apps: ['Tezos Wallet'] })
  await world.setUp([await findDeviceAccount('tezos')], { theme: process.env.DARK ? 'dark' : 'light' })
  const { page, click, sees } = await world.start()
  await page.setViewport({ width: 1024, height: 768 })
  page.on('console', m => console.log('PAGE', m.text().slice(0, 600))); page.on('pageerror', e => console.log('PERR', String(e)))
  let n = 0
  const shot = async (name: string) => { await new Promise(r => setTimeout(r, 900)); await page.screenshot({ path: `/tmp/tz/${process.env.DARK ? 'd' : 'l'}${String(++n).padStart(2,'0')}-${name}.png` }) }
  const step = async (name: string, run: () => Promise<unknown>) => { try { await run() } catch (e) { await shot(`FAIL-${name}`); throw e } }
  const sign = async () => { const lines = await findQuestion(device, 'Sign transaction'); console.log(JSON.stringify(lines)); await shot('device'); device.approve() }
  const type = (amount: string) => page.locator('[data-testid=send-amount-input]').fill(amount)
  await page.evaluate(() => location.replace('#/accounts'))
  await step('open', async () => { await click('main ::-p-text(Tezos 1)'); await shot('account') })
  await step('earn', async () => { await click('main ::-p-text(Earn)'); await shot('choice') })
  await step('baker', async () => {
    await click('[data-testid=tezos-stake-choice]'); await new Promise(r => setTimeout(r, 1500)); await shot('bakers')
    const rows = await page.$$('[data-testid=validator-list] [role=group]'); await rows[0]!.click(); await shot('baker-chosen')
    await click('#modal-continue-button'); await approveQuestion(device, 'Open Tezos Wallet')
    await findQuestion(device, 'Sign transaction'); device.refuse(); await sees('Try again'); await shot('refused'); await click('::-p-aria([name="Try again"][role="button"])'); await shot('again')
    await click('#modal-continue-button'); await sign(); await sees('Waiting until'); await shot('waiting') })
  await step('amount', async () => { await page.waitForSelector('[data-testid=send-amount-input]', { timeout: 60000 }); await type('100'); await shot('amount')
    await click('#modal-continue-button'); await sign(); await sees('Your stake is on its way'); await shot('staked'); await click('::-p-aria(Close)'); chain.close(); await new Promise(r => setTimeout(r, 6000)); await shot('section') })
  await step('unstake', async () => {
    await click('[data-testid=tezos-staking-menu]'); await shot('menu'); await click('::-p-text(Take back)'); await shot('unstake')
    await click('#modal-continue-button'); await sign(); await sees('Your stake is on its way back'); await click('::-p-aria(Close)'); chain.close(); await new Promise(r => setTimeout(r, 9000)); await page.setViewport({ width: 1024, height: 1500 }); await shot('unstaking') })
  await step('redelegate', async () => { await page.setViewport({ width: 1024, height: 768 }); await click('[data-testid=tezos-delegation-menu]'); await shot('delegation-menu'); await click('::-p-text(Change validator)'); await new Promise(r => setTimeout(r, 1000)); await shot('redelegate'); await click('::-p-text(Enter another validator)'); await shot('custom'); await click('::-p-aria(Close)')
    await click('[data-testid=tezos-delegation-menu]'); await click('::-p-text(Stop delegating)'); await shot('stop'); await click('::-p-aria(Close)') })
  await step('finalize', async () => { vi.setSystemTime(Date.now() + 5 * 24 * 3600000); chain.close(); chain.close(); await new Promise(r => setTimeout(r, 500)); await page.evaluate(() => location.reload()); await new Promise(r => setTimeout(r, 15000)); await shot('ready')
    await click('[data-testid=tezos-unstaking-menu]'); await click('[role=menuitem] ::-p-text(Withdraw)'); await sign(); await sees('Your withdrawal is on its way'); await shot('withdrawn'); await click('::-p-aria(Close)'); chain.close(); await new Promise(r => setTimeout(r, 8000)) })
  await step('links', async () => { await page.evaluate(() => window.zvk.deeplink.open('talisowallet://delegate')); await new Promise(r => setTimeout(r, 1500)); await shot('starter'); await click('[data-testid=modal-continue-button]'); await new Promise(r => setTimeout(r, 1000)); await shot('choose-account') })
}, 400000)
