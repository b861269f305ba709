import { expect, test } from 'vitest'
import { chain, owner, producers } from '#sandbox/families/mina.ts'
import { openStakingAccount } from './staking-account.ts'

test('MINA is delegated, moves to another validator, and is taken back', async () => {
  const account = await openStakingAccount('mina', 'Mina 1', 'Mina')
  const { click, sees, openApp, sign, close } = account
  const confirm = (text: string) => close(text, () => chain.close())
  const [first, second] = producers.map(({ validatorAddress }) => validatorAddress)
  const fee = 'Fee 0.01 MINA'

  await click('main ::-p-text(Earn)')
  await click('[data-testid=validator-list] ::-p-text(Harbour)')
  await click('#modal-continue-button')
  await openApp()
  expect(await sign()).toEqual(['Delegation', `To ${first}`, fee])
  await confirm('Your delegation is on its way')

  await click('[data-testid=mina-staking-manage-button]')
  await click('::-p-text(Change validator)')
  await click('[data-testid=validator-list] ::-p-text(Northern Light)')
  await click('#modal-continue-button')
  expect(await sign()).toEqual(['Delegation', `To ${second}`, fee])
  await confirm('Your delegation is on its way')
  await sees('Northern Light')

  await click('[data-testid=mina-staking-manage-button]')
  await click('::-p-text(Stop delegating)')
  expect(await sign()).toEqual(['Delegation', `To ${owner}`, fee])
  await confirm('Your delegation is about to end')
})
