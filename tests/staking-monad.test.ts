import { expect, test } from 'vitest'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { openStakingAccount } from './staking-account.ts'

test('coins are staked and taken back', async () => {
  const account = await openStakingAccount('monad', 'Monad 1', 'Ethereum')
  const { click, sees, type, openApp, sign } = account
  const chain = await findChain('monad')
  await click('main ::-p-text(Earn)')
  await click('[data-testid=modal-continue-button]')
  await click('::-p-text(Commission 24%)')
  await type('1.5')
  await click('#modal-continue-button')
  await openApp()
  expect(await sign()).toEqual(
    expect.arrayContaining(['Delegate', 'Amount: 1.5 MON', 'Validator: 24']),
  )
  await sees('Your stake is on its way')
  await passEpochs()

  await click('[data-testid=manage-delegation]')
  await click('::-p-text(Unstake)')
  await click('::-p-text(50%)')
  await click('#modal-continue-button')
  expect(await sign()).toEqual(
    expect.arrayContaining(['Undelegate', 'Amount: 0.75 MON', 'Validator: 24']),
  )
  await sees('Your stake is on its way back')
  await passEpochs()

  await click('[data-testid=manage-undelegation]')
  await click('::-p-text(Withdraw)')
  await click('#modal-continue-button')
  await sign()
  await sees('Your withdrawal is on its way')
  await chain.mine()
  await click('::-p-text(Close)')
  await sees('1.7')

  /** The stake is ready by then, and the account knows it. */
  async function passEpochs() {
    for (let block = 0; block < 21; block++) await chain.mine()
    await click('::-p-text(Close)')
  }
})
