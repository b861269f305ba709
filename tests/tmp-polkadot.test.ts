import { onTestFinished, test, vi } from 'vitest'
import { chains } from '#sandbox/families/polkadot.ts'
import { findDeviceAccount } from './device-account.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { createWorld } from './wallet-world.ts'

test('look', async () => {
  vi.setSystemTime(Date.now())
  const world = await createWorld()
  onTestFinished(async () => { await world.end(); vi.useRealTimers() })
  const { device } = world.sandbox
  device.configure({ answers: 'buttons', apps: ['Polkadot'] })
  await world.setUp([await findDeviceAccount('westend')], { theme: process.env.DARK ? 'dark' : 'light' })
  const { page, click, sees } = await world.start()
  await page.setViewport({ width: 1024, height: 768 })
  page.on('console', m => console.log('PAGE', m.text().slice(0, 600))); page.on('pageerror', e => console.log('PERR', String(e)))
  let n = 0
  const shot = async (name: string) => { await new Promise(r => setTimeout(r, 900)); await page.screenshot({ path: `/tmp/pd/${process.env.DARK ? 'd' : 'l'}${String(++n).padStart(2,'0')}-${name}.png` }) }
  const chain = chains.get('westend')!
  const step = async (name: string, run: () => Promise<unknown>) => { try { await run() } catch (e) { await shot(`FAIL-${name}`); throw e } }
  const sign = async () => { const lines = await findQuestion(device, 'Sign transaction'); console.log(lines); await shot('device'); device.approve() }
  const type = (amount: string) => page.locator('[data-testid=send-amount-input]').fill(amount)
  await page.evaluate(() => location.replace('#/accounts'))
  await step('open', async () => { await click('main ::-p-text(Westend 1)'); await shot('account') })
  await step('earn', async () => { await click('main ::-p-text(Earn)'); await shot('info') })
  await step('bond', async () => {
    await click('[data-testid=modal-continue-button]'); await shot('bond'); await type('20'); await shot('bond-too-little'); await type('100'); await shot('bond-100')
    await click('#modal-continue-button'); await approveQuestion(device, 'Open Polkadot'); await sign(); await sees('Your bond is on its way'); await shot('bonded')
    await click('::-p-aria(Close)'); await shot('pending'); chain.close(); await sees('Your bond earns nothing yet'); await shot('idle') })
  await step('nominate', async () => {
    await click('main ::-p-text(Choose validators)'); await new Promise(r => setTimeout(r, 1500)); await shot('choose')
    const rows = await page.$$('[data-testid=validator-list] [role=group]'); await rows[0]!.click(); await rows[2]!.click(); await shot('chosen')
    await click('#modal-continue-button'); await sign(); await sees('Your choice is on its way'); await click('::-p-aria(Close)'); chain.close(); await sees('Nominations'); await shot('nominated') })
  await step('manage', async () => { await click('main ::-p-text(Manage)'); await shot('manage'); await click('[data-testid=polkadot-unbond-button]'); await type('30'); await shot('unbond')
    await click('#modal-continue-button'); await sign(); await sees('Your funds are being unbonded'); await click('::-p-aria(Close)'); chain.close(); await sees('Unbonding'); await shot('unbonding')
    await page.setViewport({ width: 1024, height: 1500 }); await shot('whole') })
  await step('rebond', async () => { await page.setViewport({ width: 1024, height: 768 }); await click('main ::-p-text(Bond again)'); await shot('rebond') })
}, 400000)
