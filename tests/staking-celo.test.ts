import { expect, test } from 'vitest'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { openStakingAccount } from './staking-account.ts'

test('CELO is locked, votes, and is unlocked', async () => {
  const account = await openStakingAccount('celo', 'Celo 1', 'Celo')
  const { click, sees, type, openApp, sign, close } = account
  const chain = await findChain('celo')
  const confirm = (text: string) => close(text, () => chain.mine())
  /** One of the things that can be done with CELO, as soon as the account is ready for it. */
  const choose = (step: string) =>
    click(`[data-testid=celo-${step}-button]:not([aria-disabled=true])`)
  await click('main ::-p-text(Earn)')
  await click('[data-testid=modal-continue-button]')
  await click('#modal-continue-button')
  await openApp()
  expect(await sign()).toContain('Register')
  await confirm('Your registration is on its way')

  await click('main ::-p-text(Earn)')
  await choose('lock')
  await type('2')
  await click('#modal-continue-button')
  expect(await sign()).toEqual(expect.arrayContaining(['Lock', 'Amount: 2 CELO']))
  await confirm('Your CELO is about to be locked')

  await click('main ::-p-text(Earn)')
  await choose('vote')
  await click('::-p-text(450,000)')
  await click('#modal-continue-button')
  await type('1.5')
  await click('#modal-continue-button')
  expect(await sign()).toEqual(expect.arrayContaining(['Vote', 'Amount: 1.5 CELO']))
  await confirm('Your vote is on its way')
  await sees('Blue Harbour')

  await click('main ::-p-text(Earn)')
  await choose('unlock')
  await click('[data-testid=send-use-max]')
  await click('#modal-continue-button')
  expect(await sign()).toEqual(expect.arrayContaining(['Unlock', 'Amount: 0.5 CELO']))
  // They can be withdrawn two minutes after their block, which a busy machine may take to show them.
  await close('Your CELO is about to be unlocked', () => chain.mine(Date.now() + 3_600_000))
  await sees('On its way back')
})
