import { test, vi } from 'vitest'
import { exchange } from '#sandbox/families/stellar.ts'
import { findDeviceAccount } from './device-account.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { createWorld } from './wallet-world.ts'

const theme = process.env.THEME ?? 'light'
const flow = process.env.FLOW ?? 'new'
test('look', async () => {
  vi.setSystemTime(Date.now())
  const world = await createWorld(flow === 'old' ? { FEATURE_FLAGS: JSON.stringify({ newSendFlow: { enabled: false } }) } : {})
  try {
    const { device } = world.sandbox
    device.configure({ answers: 'buttons', apps: ['Stellar'] })
    await world.setUp([await findDeviceAccount('stellar')], { theme })
    const { page, click, sees } = await world.start()
    await page.setViewport({ width: 1024, height: 768 })
    page.on('pageerror', error => console.error(error))
    page.on('console', m => m.type() === 'error' && console.log(m.text()))
    let count = 0
    const shot = async (name: string) => {
      await new Promise(r => setTimeout(r, 700))
      await page.screenshot({ path: `/tmp/st-${theme}-${flow}-${count++}-${name}.png` })
    }
    try {
      await page.evaluate(() => location.replace('#/accounts'))
      await click(`main ::-p-text(Stellar 1)`)
      await sees('Accept more assets')
      await shot('page')
      if (flow === 'new') {
        await click('::-p-text(Add asset)')
        await sees('Choose an asset')
        await shot('dialog')
        await click('::-p-text(Choose an asset)')
        await page.keyboard.type('a')
        await shot('list')
        await page.keyboard.type('qua')
        await shot('typed')
        await page.keyboard.press('Enter')
        await sees('Issued by')
        await shot('chosen')
        await click('#modal-continue-button')
        await approveQuestion(device, 'Open Stellar')
        console.log(await findQuestion(device, 'Sign transaction'))
        await shot('device')
        device.approve()
        await sees('The asset is being added')
        await shot('done')
        await click('::-p-aria(Close)')
        vi.setSystemTime(Date.now() + 60_000)
        await shot('after')
      }
      await click('::-p-text(Send)')
      await shot('send')
      if (flow === 'new') {
        await click('[role=dialog] ::-p-text(XLM)')
        await shot('recipient')
        await page.locator('[role=dialog] input').fill(exchange)
        await sees('if you were given one')
        await shot('memo')
        await click('::-p-text(Number \\(ID\\))')
        await page.locator('#send-memo-input').fill('12a')
        await shot('memo-wrong')
        await page.locator('#send-memo-input').fill('4711')
        await shot('memo-ok')
      } else {
        await page.locator('[data-testid=send-recipient-input]').fill(exchange)
        await shot('memo')
      }
    } catch (error) {
      await shot('error')
      throw error
    }
  } finally {
    await world.end()
    vi.useRealTimers()
  }
})
