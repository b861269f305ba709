import { expect, test } from 'vitest'
import { openStakingAccount } from './staking-account.ts'

test('SOL is staked and taken back', async () => {
  const { click, sees, type, openApp, sign, close } = await openStakingAccount(
    'solana',
    'Solana 1',
    'Solana',
  )
  await click('::-p-text(Earn rewards)')
  await click('[data-testid=modal-continue-button]')
  await click('::-p-text(Yearly yield)')
  await type('2.5')
  await click('#modal-continue-button')
  await openApp()
  // With what the stake's own account must hold.
  await sees('2.50166624')
  expect(await sign()).toContain('Amount: 2.50166624 SOL')
  await close('Your stake is on its way')
  await sees('Available balance')

  await click('[data-testid=manage-stake]')
  await click('[role=menuitem] ::-p-text(Deactivate)')
  await click('#modal-continue-button')
  await sign()
  await close('Your stake is about to end')

  await click('[data-testid=manage-stake]')
  await click('[role=menuitem] ::-p-text(Withdraw)')
  await click('#modal-continue-button')
  await sign()
  await close('Your SOL is on its way back')
  await sees('Your Solana can earn rewards')
})
