import { expect, test } from 'vitest'
import { getClaimableRewards } from '#coins/algorand/account.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { chain, friend, stranger, tether, usdc } from '../algorand.ts'

const algo = (amount: number) => new BigNumber(amount).shiftedBy(6)
const FEE = algo(0.001)

async function openWallet(index = 0) {
  holdClock()
  const wallet = await openTestWallet('algorand')
  return followAccount(wallet, (await wallet.scan())[index])
}

const findToken = ({ subAccounts = [] }: Account, id: string) =>
  subAccounts.find(({ token }) => token.id === id)

test('an asset is accepted, and another one is paid', async () => {
  const { account, settle, restore, sandbox } = await openWallet()
  const accepting = await settle({
    mode: 'optIn',
    assetReference: tether.contractAddress,
  })
  expect(findToken(accepting, tether.id)).toMatchObject({ balance: algo(0), operations: [] })
  expect(accepting.operations[0]).toMatchObject({ type: 'OPT_IN', extra: { assetId: '312769' } })
  expect(account.spendableBalance.minus(accepting.spendableBalance)).toEqual(FEE.plus(algo(0.1)))

  const held = findToken(accepting, usdc.id)
  const payment = { subAccountId: held?.id ?? '', recipient: friend, amount: algo(50) }
  const paid = await settle(payment)
  expect(findToken(paid, usdc.id)?.balance).toEqual(held?.balance.minus(algo(50)))
  expect(findToken(paid, usdc.id)?.operations[0]).toMatchObject({
    type: 'OUT',
    value: algo(50),
    recipients: [friend],
  })
  expect(paid.operations[0]).toMatchObject({ type: 'FEES', value: FEE })
  expect(await restore(paid)).toMatchObject({ algorandResources: { nbAssets: 2 } })
  await sandbox.stop()
})

test('rewards are claimed once, and only where there are any', async () => {
  const user = await openWallet(1)
  const { account, prepare, restore, sandbox } = user
  const claim = { mode: 'claimReward' }
  expect(getClaimableRewards(account)).toEqual(algo(1.73))
  chain.change(account.freshAddress, { rewards: 500n })
  expect((await prepare(claim)).warnings).toMatchObject({
    claimReward: { name: 'ClaimRewardsFeesWarning' },
  })

  await user.send(claim)
  expect(getClaimableRewards(user.account)).toEqual(algo(0))
  await user.wait()
  const richer = user.account
  expect(richer.balance).toEqual(account.balance.plus(500).minus(FEE))
  const reward = (await restore(richer)).operations.find(({ type }) => type === 'REWARD')
  const value = new BigNumber(500)
  expect(reward).toMatchObject({ value, extra: { rewards: value } })
  expect(richer).toMatchObject({ algorandResources: { rewards: algo(0) } })
  await sandbox.stop()
})

test('what would fail or be lost is said before', async () => {
  const { account, findErrors, sandbox } = await openWallet()
  const subAccountId = findToken(account, usdc.id)?.id ?? ''
  const amount = algo(0.05)
  const wrong = friend.replace(/^./, letter => (letter === 'A' ? 'B' : 'A'))
  const cases: [Partial<GenericTransaction>, Record<string, string>][] = [
    [{ recipient: friend, memo: 'a'.repeat(1024) }, {}],
    [
      { recipient: friend, memo: '€'.repeat(342) },
      { transaction: 'AlgorandMemoExceededSizeError' },
    ],
    [{ recipient: wrong }, { recipient: 'InvalidAddress' }],
    [{ recipient: stranger }, { amount: 'NotEnoughBalanceBecauseDestinationNotCreated' }],
    [{ recipient: friend, subAccountId }, {}],
    [{ recipient: stranger, subAccountId }, { recipient: 'AlgorandASANotOptInInRecipient' }],
    // An app that wants an asset must not get coins.
    [{ recipient: friend, assetReference: '31566704' }, { amount: 'AlgorandWrongAssetAccount' }],
    [{ mode: 'optIn' }, { assetId: 'AlgorandAssetRequired' }],
    [{ mode: 'claimReward' }, { rewards: 'AlgorandNoRewards' }],
  ]
  for (const [patch, expected] of cases) {
    expect(await findErrors({ amount, ...patch })).toEqual(expected)
  }
  await sandbox.stop()
})

test('everything opens the account of somebody new, and the reserve stays', async () => {
  const { account, findErrors, send, settle, sandbox } = await openWallet()
  // No round has it yet, and it binds coins already.
  await send({ mode: 'optIn', assetReference: '7' })
  // The device gets it in several parts.
  const memo = '🧾'.repeat(200)
  const rest = await settle({ recipient: stranger, useAllAmount: true, memo })
  expect(rest.operations[0]?.extra.memo).toBe(memo)
  expect(rest.spendableBalance).toEqual(algo(0))
  expect(rest.balance).toEqual(algo(0.1).times(2 + (account.subAccounts?.length ?? 0)))
  const consent = { mode: 'optIn', assetReference: '8' }
  expect(await findErrors(consent)).toEqual({ amount: 'AlgorandNotEnoughToAcceptAsset' })
  expect(chain.getHolder(stranger).coins).toBeGreaterThan(0n)
  await sandbox.stop()
})

test('an account that another key owns is noticed before the device is asked', async () => {
  const { findErrors, sandbox } = await openWallet(2)
  expect(await findErrors({ recipient: friend, amount: algo(1) })).toEqual({
    sender: 'AlgorandAccountRekeyed',
  })
  await sandbox.stop()
})
