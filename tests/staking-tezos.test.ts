import { expect, test } from 'vitest'
import { bakers, chain } from '#sandbox/families/tezos.ts'
import { openStakingAccount } from './staking-account.ts'

test('XTZ is staked with two signatures, and taken back', async () => {
  const account = await openStakingAccount('tezos', 'Tezos 1', 'Tezos Wallet')
  const { click, sees, type, openApp, refuse, sign, close } = account
  await click('main ::-p-text(Earn)')
  await click('[data-testid=tezos-stake-choice]')
  await click('[data-testid=validator-list] ::-p-text(Harbour Bakery)')
  await click('#modal-continue-button')
  await openApp()
  // A refused delegation is no delegation.
  await refuse()
  await click('button::-p-text(Try again)')
  await click('#modal-continue-button')
  expect(await sign()).toContain(`delegate ${bakers[0]?.address}`)
  await sees('Waiting until the network has confirmed your validator')
  chain.close()

  await type('100')
  await click('#modal-continue-button')
  expect(await sign()).toContain('amount 100000000')
  await close('Your stake is on its way', () => chain.close())

  await click('[data-testid=tezos-staking-menu]')
  await click('[role=menuitem] ::-p-text(Unstake)')
  await click('#modal-continue-button')
  await sign()
  await close('Your stake is on its way back')
})
