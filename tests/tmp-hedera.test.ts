import { onTestFinished, test, vi } from 'vitest'
import { chain, owner } from '#sandbox/families/hedera.ts'
import { findDeviceAccount } from './device-account.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { createWorld } from './wallet-world.ts'

test('look', async () => {
  const world = await createWorld()
  onTestFinished(async () => { await world.end(); vi.useRealTimers() })
  const { device } = world.sandbox
  device.configure({ answers: 'buttons', apps: ['Hedera'] })
  await world.setUp([await findDeviceAccount('hedera')], { theme: process.env.DARK ? 'dark' : 'light' })
  const { page, click, sees } = await world.start()
  await page.setViewport({ width: 1024, height: 768 })
  page.on('console', m => console.log('PAGE', m.text().slice(0, 600))); page.on('pageerror', e => console.log('PERR', String(e)))
  let n = 0
  const shot = async (name: string) => { await new Promise(r => setTimeout(r, 900)); await page.screenshot({ path: `/tmp/hd/${process.env.DARK ? 'd' : 'l'}${String(++n).padStart(2, '0')}-${name}.png` as `${string}.png` }) }
  const step = async (name: string, run: () => Promise<unknown>) => { try { await run() } catch (e) { await shot(`FAIL-${name}`); throw e } }
  const sign = async () => { const lines = await findQuestion(device, 'Sign transaction'); console.log(lines); await shot('device'); device.approve() }
  await page.evaluate(() => location.replace('#/accounts'))
  await step('open', async () => { await click('main ::-p-text(Hedera 1)'); await shot('account') })
  await step('stake', async () => {
    await click('main ::-p-text(Earn)'); await shot('stake')
    await click('::-p-text(Northern University)'); await shot('chosen')
    await click('#modal-continue-button'); await approveQuestion(device, 'Open Hedera'); await sign()
    await sees('Your HBAR are staked'); await shot('staked')
    await click('::-p-aria(Close)'); chain.close(); chain.change(owner, { reward: 150000000n }); await sees('Claimable'); await page.setViewport({ width: 1024, height: 1700 }); await shot('positions'); await page.setViewport({ width: 1024, height: 768 }) })
  await step('redelegate', async () => { await click('[data-testid=manage-delegation]'); await shot('menu'); await click('[role=menuitem] ::-p-text(Change validator)'); await shot('redelegate'); await click('::-p-aria(Close)') })
  await step('claim', async () => { await click('[data-testid=manage-delegation]'); await click('[role=menuitem] ::-p-text(Claim rewards)'); await shot('claim'); await click('#modal-continue-button'); await sign(); await sees('on their way'); await shot('claimed'); await click('::-p-aria(Close)'); chain.close() })
  await step('undelegate', async () => { await click('[data-testid=manage-delegation]'); await click('[role=menuitem] ::-p-text(Stop staking)'); await shot('undelegate'); await click('::-p-aria(Close)') })
  await step('accept', async () => { await click('main ::-p-text(Accept a token)'); await shot('accept'); await page.keyboard.press('Tab'); await click('[role=combobox]'); await shot('accept-open') ; await click('::-p-text(Harbour Reef)'); await shot('accept-chosen'); await click('#modal-continue-button'); await sign(); await sees('The token is accepted'); await shot('accepted'); await click('::-p-text(View details)'); await shot('accepted-details') })
}, 400000)
