import { expect, test } from 'vitest'
import { getNearAccountPositions, getNearMaxAmount } from '#coins/near/account.ts'
import { nearApi } from '#coins/near/coin-api.ts'
import type { NearTransaction } from '#coins/near/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { chain, friend, owner, pools } from '../near.ts'
import { UNSTAKING_TIME } from './chain.ts'

const [harbour = '', north = ''] = pools.map(({ account_id }) => account_id)
const near = (amount: number) => new BigNumber(amount).shiftedBy(24)

async function open() {
  holdClock()
  const wallet = await openTestWallet('near')
  const bench = followAccount<NearTransaction>(wallet, (await wallet.scan())[0])
  return Object.assign(bench, {
    positions: () =>
      getNearAccountPositions(bench.account).map(({ validatorId, ...amounts }) => [
        validatorId,
        ...[amounts.staked, amounts.pending, amounts.available].map(one =>
          one.shiftedBy(-24).toNumber(),
        ),
      ]),
  })
}

test('a stake is taken back, withdrawn, and never counted twice', async () => {
  const bench = await open()
  const { run, prepare, wait, positions } = bench
  const { balance } = bench.account

  await run({ mode: 'stake', recipient: harbour, amount: near(100) })
  await run({ mode: 'stake', recipient: north, amount: near(6) })
  expect(positions()).toEqual([
    [harbour, 100, 0, 0],
    [north, 6, 0, 0],
  ])
  // Only fees are gone, and what is staked cannot be sent.
  expect(balance.minus(bench.account.balance).lt(near(0.01))).toBe(true)
  expect(bench.account.balance.minus(bench.account.spendableBalance)).toEqual(near(106))

  // As a payment, it would be the pool's.
  const misnamed = prepare({ mode: 'delegate' as 'stake', recipient: north, amount: near(1) })
  await expect(misnamed).rejects.toThrow('Unsupported transaction mode: delegate')
  const tooMuch = await prepare({ mode: 'unstake', recipient: north, amount: near(7) })
  expect(tooMuch.errors.amount?.name).toBe('NearNotEnoughStaked')
  const tooLittle = await prepare({ mode: 'stake', recipient: north, amount: new BigNumber(9e18) })
  expect(tooLittle.errors.amount).toMatchObject({
    name: 'NearStakingThresholdNotMet',
    threshold: expect.stringMatching(/^0\.00001\sNEAR$/),
  })

  // "Everything" means what lies in this one pool.
  const unstaked = await run({ mode: 'unstake', recipient: north, useAllAmount: true })
  expect(unstaked.amount).toEqual(near(6))
  await run({ mode: 'unstake', recipient: harbour, amount: near(30) })
  await wait(UNSTAKING_TIME)
  expect(positions()).toEqual([
    [harbour, 70, 0, 30],
    [north, 0, 0, 6],
  ])
  await run({ mode: 'withdraw', recipient: harbour, amount: near(10) })
  const withdrawn = await run({ mode: 'withdraw', recipient: north, useAllAmount: true })
  expect(withdrawn.amount).toEqual(near(6))
  expect(positions()).toEqual([[harbour, 70, 0, 20]])
  // The pool has one clock: what was free waits once more.
  await run({ mode: 'unstake', recipient: harbour, amount: near(1) })
  expect(positions()).toEqual([[harbour, 69, 21, 0]])
  await bench.sandbox.stop()
})

test('who stakes everything can still pay for taking it back, and then send all that is free', async () => {
  const bench = await open()
  const { run, prepare, positions } = bench
  const { warnings } = await prepare({ mode: 'stake', recipient: north, useAllAmount: true })
  expect(warnings.amount?.name).toBe('NearUseAllAmountStakeWarning')
  const { amount: staked } = await run({ mode: 'stake', recipient: north, useAllAmount: true })

  // Nobody can take the same stake back twice.
  const { transaction } = await prepare({ mode: 'unstake', recipient: north, useAllAmount: true })
  const signedOperation = await bench.sign(bench.account, transaction)
  await bench.bridge.broadcast({ account: bench.account, signedOperation })
  const [, position] = getNearAccountPositions(bench.account)
  expect(position && getNearMaxAmount(bench.account, position, 'unstake').isZero()).toBe(true)
  await bench.wait(UNSTAKING_TIME + 60_000)
  expect(positions().at(-1)).toEqual([north, 0, 0, staked.shiftedBy(-24).toNumber()])

  await run({ mode: 'withdraw', recipient: north, useAllAmount: true })
  const all = await prepare({ recipient: friend, useAllAmount: true })
  expect(all.warnings).toMatchObject({
    amount: { name: 'NearRecommendUnstake' },
    recipient: { name: 'NearNewAccountWarning' },
  })
  await run({ recipient: friend, useAllAmount: true })
  expect(bench.account.spendableBalance.lt(near(0.01))).toBe(true)
  await bench.sandbox.stop()
})

test('only validators that take stakes are offered', async () => {
  const { sandbox } = await open()
  const offered = await readAllPages(cursor =>
    nearApi.getValidators(createCoinApiContext('near'), cursor ? { cursor } : {}),
  )
  expect(offered.map(({ address }) => address)).toEqual(
    pools.flatMap(({ account_id, fee }) => (fee === undefined ? [] : [account_id])),
  )
  await sandbox.stop()
})

test.each([
  ['', 'RecipientRequired'],
  ['alice', 'InvalidAddress'],
  ['bob.near', 'NearNewNamedAccountError'],
])('a payment to "%s" is refused', async (recipient, name) => {
  const bench = await open()
  const { errors } = await bench.prepare({ recipient, amount: near(1) })
  expect(errors.recipient?.name).toBe(name)
  await bench.sandbox.stop()
})

test('what goes to oneself is no payment, and costs its fee', async () => {
  chain.pay(owner, 10n ** 25n)
  const bench = await open()
  const { transaction, warnings } = await bench.prepare({ recipient: owner, amount: near(1) })
  expect(warnings.recipient?.name).toBe('InvalidAddressBecauseDestinationIsAlsoSource')
  const signedOperation = await bench.sign(bench.account, transaction)
  await bench.bridge.broadcast({ account: bench.account, signedOperation })
  await bench.wait()
  expect(bench.account.operations[0]?.type).toBe('FEES')
  await bench.sandbox.stop()
})
