import { expect, test, vi } from 'vitest'
import { chains } from '#sandbox/families/cosmos.ts'
import { openStakingAccount } from './staking-account.ts'

const MONTH = 30 * 24 * 3_600_000

test('DYDX is staked, pays in dollars, moves to another validator and is taken back', async () => {
  const account = await openStakingAccount('dydx', 'dYdX 1', 'Cosmos')
  const { page, click, sees, type, openApp, sign, close } = account
  const confirm = (text: string) => close(text, () => chains.get('dydx')?.close())
  const manage = async (action: string) => {
    await click('[data-testid=manage-delegation]')
    await click(`[role=menuitem] ::-p-text(${action})`)
  }

  await click('main ::-p-text(Earn)')
  await sees('used again after 21 days')
  await click('[data-testid=modal-continue-button]')
  await click('[data-testid=validator-list] ::-p-text(Harbour)')
  await type('100')
  await click('#modal-continue-button')
  await openApp()
  await sees('Validator: Harbour')
  expect(await sign()).toContain('{"amount":"100000000000000000000","denom":"adydx"}')
  await confirm('Your stake is on its way')

  await sees('Harbour')
  vi.setSystemTime(Date.now() + MONTH)
  await page.reload()
  await sees('1.234285')
  await manage('Claim rewards')
  await sees('You get 1.234285')
  await click('#modal-continue-button')
  expect(await sign()).toContain('cosmos-sdk/MsgWithdrawDelegationReward')
  await confirm('Your rewards are on their way')

  await manage('Change validator')
  await click('[data-testid=modal-continue-button]')
  await click('[data-testid=validator-list] ::-p-text(Northern Light)')
  await click('#modal-continue-button')
  expect(await sign()).toContain('cosmos-sdk/MsgBeginRedelegate')
  await confirm('Your stake moves on')

  await sees('Northern Light')
  await manage('Unstake')
  await sees('It takes 21 days')
  await click('#modal-continue-button')
  expect(await sign()).toContain('cosmos-sdk/MsgUndelegate')
  await confirm('Your stake is on its way back')
  await sees('On its way back')
})
