import { expect, test } from 'vitest'
import { typeOver } from './keyboard.ts'
import { openStakingAccount } from './staking-account.ts'

test('ICP is staked in a new neuron, which then gets a dissolve delay', async () => {
  const name = 'Internet Computer'
  const account = await openStakingAccount('internet_computer', `${name} 1`, name)
  const { page, click, sees, type, openApp, sign } = account

  await click('main ::-p-text(Earn)')
  await type('0.5')
  await sees('Stake at least')
  await type('12')
  await click('::-p-text(Continue)')
  await sees('A new neuron of yours')
  await click('::-p-text(Continue)')
  await openApp()
  const [kind, ...details] = await sign()
  expect(kind).toBe('Stake neuron')
  expect(details).toContain('amount: {"e8s":"1200000000"}')

  // It is there before the ledger's index has read the payment.
  await sees('Your ICP is staked')
  await click('[data-testid=icp-action-set_dissolve_delay]')
  await typeOver(page, '[data-testid=icp-dissolve-delay-input]', '30')
  await click('#modal-continue-button')
  expect((await sign()).at(-1)).toContain('"additional_dissolve_delay_seconds":2592000')
  await sees('Your neuron has its dissolve delay')
  await sees('30 days')
})
