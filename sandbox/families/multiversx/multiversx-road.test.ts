import { expect, test } from 'vitest'
import type { MultiversxTransaction } from '#coins/multiversx/transaction.ts'
import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { listClaimable } from '#renderer/families/multiversx/staking/positions.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { friend, guardedOwner, providers, usdc } from '../multiversx.ts'
import { DAY, UNBONDING_TIME } from './stakes.ts'

const [harbour = '', north = ''] = providers.map(({ contract }) => contract)
const egld = (amount: number) => new BigNumber(amount).shiftedBy(18)

async function open(index = 0) {
  holdClock()
  const wallet = await openTestWallet('multiversx')
  const bench = followAccount<MultiversxTransaction>(wallet, (await wallet.scan())[index], {
    // Rewards count before they are claimed, and stand in the history afterwards.
    getUntold: ({ stakingResources }) => stakingResources?.pendingRewardsBalance,
  })
  return Object.assign(bench, {
    /** Gives what came in, beside the fee that was reviewed. */
    async gain(patch: Partial<MultiversxTransaction>) {
      const { spendableBalance: before } = bench.account
      const { estimatedFees } = await bench.run(patch)
      return bench.account.spendableBalance.minus(before).plus(estimatedFees)
    },
    stakes: () => {
      const { delegations = [], unbondings = [] } = bench.account.stakingResources ?? {}
      return [...delegations, ...unbondings].map(({ validatorAddress, amount, status }) => [
        validatorAddress,
        amount.shiftedBy(-18).toNumber(),
        status,
      ])
    },
  })
}

test('a stake earns, is taken back and withdrawn, and is never counted twice', async () => {
  const bench = await open()
  const { run, gain, prepare, wait, stakes } = bench

  expect(await gain({ mode: 'delegate', recipient: harbour, amount: egld(20) })).toEqual(egld(-20))
  await run({ mode: 'delegate', recipient: north, amount: egld(3) })
  expect(stakes()).toEqual([
    [harbour, 20, 'bonded'],
    [north, 3, 'bonded'],
  ])

  const refused = [
    ['delegate', 0.5, 'MultiversXMinDelegatedAmountError'],
    ['delegate', 0, 'AmountRequired'],
    ['unDelegate', 0.5, 'MultiversXMinUndelegatedAmountError'],
    ['unDelegate', 2.5, 'MultiversXDelegationBelowMinimumError'],
    ['unDelegate', 4, 'NotEnoughBalance'],
  ] as const
  for (const [mode, amount, name] of refused) {
    const { errors } = await prepare({ mode, recipient: north, amount: egld(amount) })
    expect(errors.amount?.name, `${mode} ${amount}`).toBe(name)
  }
  const { warnings } = await prepare({ mode: 'claimRewards', recipient: north })
  expect(warnings.amount?.name).toBe('ClaimRewardsFeesWarning')

  await wait(5 * DAY)
  expect(await gain({ mode: 'claimRewards', recipient: harbour })).toEqual(egld(0.02))
  const reward = bench.account.operations.find(({ type }) => type === 'REWARD')
  expect(reward).toMatchObject({ senders: [harbour], recipients: [bench.account.freshAddress] })
  await wait(5 * DAY)
  expect((await gain({ mode: 'reDelegateRewards', recipient: harbour })).isZero()).toBe(true)
  expect(stakes()[0]).toEqual([harbour, 20.02, 'bonded'])

  // "Everything" means what lies with this one provider.
  await run({ mode: 'unDelegate', recipient: north, useAllAmount: true })
  await run({ mode: 'unDelegate', recipient: harbour, amount: egld(5) })
  await wait(UNBONDING_TIME / 2)
  await run({ mode: 'unDelegate', recipient: harbour, amount: egld(2) })
  await wait(UNBONDING_TIME / 2)
  expect(stakes().slice(2)).toEqual([
    [harbour, 5, 'withdrawable'],
    [harbour, 2, 'deactivating'],
    [north, 3, 'withdrawable'],
  ])
  expect(await gain({ mode: 'withdraw', recipient: harbour })).toEqual(egld(5))
  expect(await gain({ mode: 'withdraw', recipient: north })).toEqual(egld(3))
  await bench.sandbox.stop()
})

test('who stakes everything can still pay for taking it back', async () => {
  const bench = await open()
  await bench.run({ mode: 'delegate', recipient: north, useAllAmount: true })
  expect(bench.account.spendableBalance.lt(egld(0.01))).toBe(true)
  await bench.run({ mode: 'unDelegate', recipient: north, useAllAmount: true })
  await bench.wait(UNBONDING_TIME)
  await bench.run({ mode: 'withdraw', recipient: north })
  await bench.sandbox.stop()
})

test('a token is sent whole, and the device shows how much of it', async () => {
  const bench = await open()
  const holder = () =>
    listTokenAccounts(bench.account).find(({ token }) => token.ticker === usdc.ticker)
  const sent = holder()
  expect(sent?.balance.toFixed()).toBe('320000000')
  const patch = { recipient: friend, subAccountId: sent?.id, useAllAmount: true }
  const { transaction } = await bench.prepare(patch)
  const { device } = bench.sandbox
  device.configure({ answers: 'buttons' })
  const signing = bench.sign(bench.account, transaction)
  await expect.poll(() => device.screen().question?.lines).toEqual(['320 USDC', friend])
  device.approve()
  const signedOperation = await signing
  await bench.bridge.broadcast({ account: bench.account, signedOperation })
  await bench.wait()
  expect(holder()?.balance.isZero()).toBe(true)
  expect(holder()?.operations[0]).toMatchObject({ type: 'OUT', recipients: [friend] })
  await bench.sandbox.stop()
})

test('nothing is signed for an account that needs a second signature', async () => {
  const bench = await open(1)
  expect(bench.account.freshAddress).toBe(guardedOwner)
  const { transaction, errors } = await bench.prepare({ recipient: friend, amount: egld(1) })
  expect(errors.sender?.name).toBe('MultiversXGuardedAccountError')
  await expect(bench.sign(bench.account, transaction)).rejects.toMatchObject({
    name: 'MultiversXGuardedAccountError',
  })
  await bench.sandbox.stop()
})

test('nobody stakes with an address that is no provider', async () => {
  const bench = await open()
  const patch = { mode: 'delegate', recipient: friend, amount: egld(1) } as const
  expect((await bench.prepare(patch)).errors.recipient?.name).toBe('InvalidAddress')
  await bench.sandbox.stop()
})

test('rewards are claimed once, and everything can leave meanwhile, without the fee', async () => {
  const bench = await open()
  await bench.run({ mode: 'delegate', recipient: north, amount: egld(2) })
  await bench.wait(5 * DAY)
  const offered = () => listClaimable(bench.account).map(({ id }) => id)
  expect(offered()).toContain(north)
  await bench.send({ mode: 'reDelegateRewards', recipient: north })
  expect(offered()).not.toContain(north)
  const { warnings } = await bench.run({ recipient: friend, useAllAmount: true })
  // Nothing could take the stake back any more.
  expect(warnings.amount?.name).toBe('CoinsNeededForFees')
  expect(bench.account.spendableBalance.isZero()).toBe(true)
  await bench.sandbox.stop()
})
