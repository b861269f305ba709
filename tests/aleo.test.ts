import { expect, onTestFinished, test } from 'vitest'
import { chain, friend, scanner } from '#sandbox/families/aleo.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { openStakingAccount } from './staking-account.ts'
import { createWorld } from './wallet-world.ts'

const close = (blocks = 2) => {
  for (let count = 0; count < blocks; count++) chain.close()
}

test('ALEO and a token go to the private balance; some is paid from there, the rest staked', async () => {
  const account = await openStakingAccount('aleo', 'Aleo 1', 'Aleo')
  const { page, device, click, sees, type, sign } = account

  async function pay(amount: string): Promise<string[]> {
    await type(amount)
    await click('button::-p-text(Review)')
    const shown = await sign()
    await sees('It is on its way')
    close()
    await click('::-p-aria(Close)')
    return shown
  }

  async function startSending(asset: string): Promise<void> {
    await click('main ::-p-text(Send)')
    await click(`[role=dialog] ::-p-text(${asset})`)
  }

  /** Gives what the device showed, once the page shows the private balance. */
  async function makePrivate(asset: string, amount: string, ticker: string): Promise<string[]> {
    await startSending(asset)
    await click('[data-testid=send-balance-type-public]')
    await click('[data-testid=send-self-transfer]')
    const shown = await pay(amount)
    scanner.read(100)
    await sees('Private balance of')
    await click('[data-testid=sync-again-button]')
    await sees(`${amount}\u00a0${ticker}`)
    return shown
  }

  const askForKey = async () => {
    await click('[data-testid=aleo-share-view-key]')
    await click('[data-testid=aleo-allow-view-key]')
  }
  await askForKey()
  await approveQuestion(device, 'Open Aleo')
  await findQuestion(device, 'Share view key')
  // Who closes the dialog has not shared it.
  await click('::-p-aria(Close)')
  device.approve()
  await askForKey()
  await findQuestion(device, 'Share view key')
  // Public coins do not wait for the search.
  scanner.read(40)
  device.approve()
  await sees('Looking for private coins')

  expect(await makePrivate('Aleo', '25', 'ALEO')).toContain('transfer_public_to_private')
  expect(await makePrivate('Veil Dollar', '15', 'VUSD')).toContain('veil_dollar.aleo')

  await startSending('Aleo')
  await click('[data-testid=send-balance-type-private]')
  await page.locator('[data-testid=send-recipient-input]').fill(friend)
  await click('[data-testid=send-recipient-card-send]')
  expect(await pay('3')).toContain('3000000u64')

  await click('main ::-p-text(Earn)')
  await type('12000')
  await click('#modal-continue-button')
  expect(await sign()).toContain('12000000000u64')
  await account.close('Your stake is on its way', () => close())

  await click('[data-testid=manage-delegation]')
  await click('[role=menuitem] ::-p-text(Unstake)')
  await click('[data-testid=aleo-unbond-amount-pct-25]')
  await sees('You will unstake all of it')
  await click('#modal-continue-button')
  expect(await sign()).toContain('12000000000u64')
  await account.close('You are unstaking', () => close(362))

  await click('[data-testid=manage-undelegation]')
  await click('[role=menuitem] ::-p-text(Withdraw)')
  expect(await sign()).toContain('claim_unbond_public')
  await account.close('Your ALEO is on its way back', () => close())
  await sees('43,550\u00a0ALEO')
})

test('accounts are added with their private balances, but for the one whose key is refused', async () => {
  const world = await createWorld()
  onTestFinished(world.end)
  const { device } = world.sandbox
  device.configure({ answers: 'buttons', apps: ['Aleo'] })
  await world.setUp()
  const { page, click, sees } = await world.start()
  await click('main ::-p-aria(Add account[role="button"])')
  await page.locator('[data-testid=modular-asset-dialog-search-input]').fill('aleo')
  await click('[data-testid=asset-item-ticker-aleo]')
  await approveQuestion(device, 'Open Aleo')
  await click('[data-testid="account-row-Aleo 2"]')
  await click('[data-testid=aleo-add-with-keys]')
  await click('[data-testid=aleo-allow-view-key]')
  await findQuestion(device, 'Share view key')
  device.refuse()
  await sees('Not shared')
  await approveQuestion(device, 'Share view key')
  await sees('2 accounts added')
  await click('::-p-aria(Close)')

  const opens = async (name: string) => {
    await page.evaluate(() => location.replace('#/accounts'))
    await click(`main ::-p-text(${name})`)
  }
  await opens('Aleo 2')
  await sees('Private balance of')
  await opens('Aleo 1')
  await sees('Keep ALEO where the public cannot see it')
})
