import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { SANCTIONED_ADDRESS } from '#sandbox/families/evm/services/sanctions-service.ts'
import { findDeviceAccount } from './device-account.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

const payee = '0x000000000000000000000000000000000000dEaD'
const bob = '0x1111111111111111111111111111111111111111'
const bitcoinAddress = 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kv8f3t4'

let world: WalletWorld
let wallet: RunningWallet

beforeAll(async () => {
  // The chains of the sandbox confirm what has waited for a while. Here it waits for the test.
  vi.setSystemTime(Date.now())
  world = await createWorld()
  await world.setUp([await findDeviceAccount('ethereum')])
  world.sandbox.device.configure({
    answers: { answer: 'approve', after: 0 },
    apps: ['Ethereum', 'Taliso Sync'],
  })
  wallet = await world.start()
})
afterAll(async () => {
  await world?.end()
  vi.useRealTimers()
})

test('a contact is confirmed on the device, paid by name, renamed and deleted', async () => {
  const { sees } = wallet
  await press('My wallet')
  await click('[data-testid=my-wallet-contacts-button]')
  await press('Got it')

  // Contacts are only changed while they are synced. Afterwards it goes on by itself.
  await click('[data-testid=contacts-add-contact-header]')
  await press('Turn on Taliso Sync')
  await sees('Taliso Sync is on')
  await press('Close')
  await type('contacts-add-contact-name-input', 'Ann')
  await click('[data-testid=contacts-add-contact-save]')
  await sees('Ann has no address yet')

  await click('[data-testid=contacts-add-contact-header]')
  await type('contacts-add-contact-name-input', ' ANN ')
  await sees('Another contact has this name')
  await press('Close')

  world.sandbox.device.configure({ answers: 'buttons' })
  await click('[data-testid=contacts-detail-add-address]')
  await click('[data-testid=asset-item-ticker-eth]')
  await click('[data-testid=network-item-name-Ethereum]')
  await type('contacts-address-input', bitcoinAddress)
  await sees('This is no address of this network')
  await type('contacts-address-input', SANCTIONED_ADDRESS)
  await sees('This address is on a sanctions list')
  await type('contacts-address-input', payee)
  await sees('Valid address')
  await type('contacts-address-label-input', 'Main')
  await click('[data-testid=contacts-address-continue]')
  await chooseDevice()
  await approve('Open Ethereum')
  expect(await asked('Register contact')).toEqual(['Ann', 'Main', payee.toLowerCase()])
  world.sandbox.device.approve()
  await sees('The address is saved')
  await press('Close')

  await click('[data-testid^=contacts-detail-address-row-]')
  await click('[data-testid=contacts-address-detail-send]')
  await click('[data-testid="account-row-Ethereum 1"]')
  await type('send-amount-input', '0.5')
  await click('[data-testid=send-review-button]')
  expect((await asked('Sign transaction')).join()).toContain('Ann, Main')
  await sees('Check and sign')
  expect(await wallet.page.$('::-p-text(Your device does not know)')).toBeNull()
  world.sandbox.device.approve()
  await sees('Sent to Ann')
  await press('View details')
  await wallet.page.waitForSelector('[data-testid=operation-contact] ::-p-text(Ann)')
  await (await findChain('ethereum')).mine()
  await press('Close')

  await wallet.page.evaluate(() => location.replace('#/contacts'))
  await click('[data-testid^=contacts-saved-row-]')
  await click('[data-testid^=contacts-detail-address-row-]')
  await click('[data-testid=contacts-address-detail-edit]')
  await type('contacts-address-label-input', 'Old one')
  await click('[data-testid=contacts-address-continue]')
  await chooseDevice()
  expect(await asked('Change label')).toContain('Old one')
  world.sandbox.device.approve()
  await sees('The address is changed')
  await press('Close')

  await click('[data-testid=contacts-detail-edit-action]')
  await type('contacts-rename-contact-name-input', 'Anna')
  await click('[data-testid=contacts-rename-contact-confirm]')
  await chooseDevice()
  expect(await asked('Rename contact')).toEqual(['Ann', 'Anna'])
  world.sandbox.device.approve()
  await wallet.page.waitForSelector('main h2 ::-p-text(Anna)')

  await click('[data-testid=contacts-detail-delete-action]')
  await click('[data-testid=contacts-delete-contact-confirm]')
  await wallet.page.waitForSelector('[data-testid^=contacts-saved-row-]', { hidden: true })
})

test('a recipient is saved on the way to paying them', async () => {
  const { page, sees } = wallet
  await page.evaluate(() => location.replace('#/accounts'))
  await click('main ::-p-text(Ethereum 1)')
  await click('main ::-p-aria(Send[role="button"])')
  await click('[role=dialog] ::-p-text(Ethereum)')
  await type('send-recipient-input', bob)
  await click('[data-testid=send-recipient-card-add-contact]')
  await click('[data-testid=send-add-contact-new]')
  await type('contacts-add-contact-name-input', 'Bob')
  await click('[data-testid=contacts-add-contact-save]')
  await sees('Name of the address')
  await wallet.page.keyboard.sendCharacter('Shop') // the cursor is there already
  await click('[data-testid=contacts-address-name-continue]')
  await click('[data-testid=contacts-address-review-continue]')
  await chooseDevice()
  await approve('Open Ethereum')
  await approve('Register contact')
  await sees('Shop')
  await click('[data-testid=send-recipient-card-send]')
  await type('send-amount-input', '0.25')
  await click('[data-testid=send-review-button]')
  expect((await asked('Sign transaction')).join()).toContain('Bob, Shop')
  world.sandbox.device.approve()
  await sees('It is on its way')
})

const asked = (title: string) => findQuestion(world.sandbox.device, title)
const approve = (title: string) => approveQuestion(world.sandbox.device, title)

const click = (selector: string) => wallet.click(selector)
const chooseDevice = () => click('[role=dialog] ::-p-text(Connected)')
const press = (label: string) => click(`::-p-aria(${label}[role="button"])`)

/** In place of what stands there. */
async function type(testId: string, text: string): Promise<void> {
  await wallet.page.locator(`[data-testid=${testId}]`).click({ count: 3 })
  await wallet.page.keyboard.sendCharacter(text)
}
