import { expect, test } from 'vitest'
import { getFingerprint } from '#coins/canton/address.ts'
import { friend } from '#sandbox/families/canton.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { pressAt } from './keyboard.ts'
import { createWorld } from './wallet-world.ts'

test('an account is opened on the network, and a payment is accepted', async () => {
  const world = await createWorld()
  const { device } = world.sandbox
  device.configure({ answers: 'buttons', apps: ['Canton'] })
  await world.setUp()
  try {
    const { page, click, sees, hides } = await world.start()
    await click('main ::-p-aria(Add account[role="button"])')
    await page.locator('[data-testid=modular-asset-dialog-search-input]').fill('canton')
    await click('[data-testid=asset-item-ticker-cc]')
    await approveQuestion(device, 'Open Canton')
    await click('[data-testid="account-row-Canton 2"]')
    await click('::-p-text(Add 2 accounts)')
    await click('[data-testid=canton-disclaimer-agree-row] label')
    await click('[data-testid=canton-disclaimer-agree]')
    await approveQuestion(device, 'Onboard account')
    await sees('2 accounts added')
    await click('::-p-aria(Close)')

    await page.evaluate(() => location.replace('#/accounts'))
    await sees('Highest balance') // the page before it names the account, too
    await click('main ::-p-text(Canton 1)')
    await click('[data-testid=canton-offer-incoming] ::-p-text(Manage)')
    await click('[role=menuitem] ::-p-text(Accept)')
    await sees(getFingerprint(friend).slice(-8))
    await click('#modal-continue-button')
    expect(await findQuestion(device, 'Sign transaction')).toContain('TransferInstruction_Accept')
    device.approve()
    await sees('Payment accepted')
    await click('::-p-aria(Close)')
    await hides('Payments to accept (2)')

    await page.evaluate(() => location.replace('#/accounts'))
    await click('main ::-p-text(Canton 2)')
    await hides('This account is being opened')
    await pressAt(page, 'Receive')
    const [shown = ''] = await findQuestion(device, 'Verify address')
    device.approve()
    await sees('Your device has confirmed this address')
    const address = await page.$eval('[role=dialog]', dialog => dialog.textContent)
    expect(address?.replaceAll(/\s/g, '')).toContain(`::${shown}`)
  } finally {
    await world.end()
  }
})
