import { expect, test } from 'vitest'
import { bytesAt, chain, pools } from '#sandbox/families/cardano.ts'
import { openStakingAccount } from './staking-account.ts'

test('who stops delegating with rewards pays twice, and is told before', async () => {
  const stakeKey = bytesAt("0'/0/0").slice(58)
  const { poolId } = pools[0] ?? {}
  chain.addStake(stakeKey, { deposit: 2_000_000n, rewards: 3_250_000n, poolId })
  const account = await openStakingAccount('cardano', 'Cardano 1', 'Cardano ADA')
  const { click, sees, hides, openApp, sign, close } = account
  const stop = async () => {
    await click('[data-testid=delegation-context-menu-button]')
    await click('[role=menuitem] ::-p-text(Stop delegating)')
  }

  await stop()
  await sees('You have rewards of 3.25')
  await click('[data-testid=modal-continue-button]')
  await click('#modal-continue-button')
  await openApp()
  expect(await sign()).toContain('Delegate vote: always abstain')
  await close('Payment 1 of 2 is on its way', () => chain.close())
  await hides('Not confirmed yet')

  await stop()
  await sees('Your deposit of 2')
  await click('#modal-continue-button')
  expect(await sign()).toEqual(
    expect.arrayContaining(['Deregister staking key', 'Withdraw 3.25 ADA']),
  )
  await close('Your delegation is about to end', () => chain.close())
  await sees('Reward received')
})
