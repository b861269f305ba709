import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { getResources, mayWithdraw, type PolkadotAccount } from '#coins/polkadot/account.ts'
import { polkadotApi } from '#coins/polkadot/coin-api.ts'
import type { PolkadotIntent } from '#coins/polkadot/intent.ts'
import { getValidators } from '#coins/polkadot/staking/validators.ts'
import { getPolkadotDeviceFields } from '#coins/polkadot/transaction/device-fields.ts'
import type { PolkadotTransaction } from '#coins/polkadot/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { getSendableBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Operation } from '#core/model/operation.ts'
import { toSignFlowInfos } from '#wallet-api/handlers/sign-flow-infos.ts'
import { deserializeTransaction } from '#wallet-api/sdk/app-transaction.ts'
import { followAccount } from '../../test-account.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { chains, road } from '../polkadot.ts'

let user: ReturnType<typeof followAccount<PolkadotTransaction>>

beforeAll(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  const wallet = await openTestWallet('assethub_polkadot')
  user = followAccount(wallet, (await wallet.scan())[0])
})
afterAll(async () => {
  await user.sandbox.stop()
  vi.useRealTimers()
})

const DAY = 86_400_000
const dot = (amount: number) => new BigNumber(amount).shiftedBy(10)
const friend = road.find(({ currencyId }) => currencyId === 'assethub_polkadot')?.recipient ?? ''
const validators = chains.get('assethub_polkadot')?.validators ?? []

async function run(patch: Partial<PolkadotTransaction>): Promise<Operation> {
  const { operation, estimatedFees } = await user.run(patch)
  expect(operation.fee.lte(estimatedFees)).toBe(true)
  return operation
}

const readStake = () => {
  const { lockedBalance, unlockingBalance, unlockedBalance } = getResources(user.account) ?? {}
  return [lockedBalance, unlockingBalance, unlockedBalance].map(amount =>
    amount?.shiftedBy(-10).toNumber(),
  )
}

test('a stake is bonded, chosen for, taken back and paid out; the sums hold after each step', async () => {
  const tooLittle = await user.prepare({ mode: 'bond', amount: dot(10) })
  expect(tooLittle.errors.amount).toMatchObject({ name: 'PolkadotBondMinimumAmount' })

  // While it is being bonded, it can be sent no more.
  const bonding = await user.send({ mode: 'bond', amount: dot(100), rewardDestination: 'Staked' })
  expect(getSendableBalance(user.account).lt(dot(300))).toBe(true)
  vi.setSystemTime(Date.now() + 20_000)
  const beforeSync = { mode: 'nominate', validators: validators.slice(0, 1) } as const
  expect(await user.findErrors(beforeSync)).toEqual({})
  const more = await user.prepare({ mode: 'bond', amount: dot(1) })
  expect(more.errors).toEqual({})
  const { account } = user
  expect(
    getPolkadotDeviceFields({ account, transaction: more.transaction, status: more }),
  ).toContainEqual({ type: 'text', label: 'Staking', value: 'Bond extra' })
  await user.wait()
  expect(user.account.operations.find(({ hash }) => hash === bonding.hash)?.type).toBe('BOND')
  expect(readStake()).toEqual([100, 0, 0])
  expect(user.account.spendableBalance.lt(dot(300))).toBe(true)
  expect(user.account.balance.gt(dot(399))).toBe(true)

  await run({ mode: 'bond', amount: dot(50) })
  expect(readStake()).toEqual([150, 0, 0])

  const [first = '', second = ''] = validators
  const waiting = validators.at(-1) ?? ''
  // As the embedded app asks for it that most people stake with.
  const recipient = user.account.freshAddress
  const asked = { family: 'polkadot', mode: 'nominate', amount: '0', recipient }
  const fromApp = deserializeTransaction({ ...asked, validators: [first, second, waiting] })
  const { kovaTx } = await toSignFlowInfos(user.account, fromApp)
  expect(kovaTx).toMatchObject({ recipient: '' })
  const choice = await run(kovaTx)
  expect(choice.extra.validators).toEqual([first, second, waiting])
  expect(getResources(user.account)?.nominations).toMatchObject([
    { address: first, status: 'active', value: dot(150) },
    { address: second, status: 'inactive' },
    { address: waiting, status: 'waiting' },
  ])

  // Who backs whom is only shown: a node that does not tell stops no account.
  const { nominations } = getResources(user.account) ?? {}
  const { builder } = chains.get('assethub_polkadot')?.network ?? {}
  const overview = builder?.buildStorage('Staking', 'ErasStakersOverview').keys.enc().slice(2)
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) =>
    String(init?.body).includes(overview ?? '')
      ? new Response('refused', { status: 400 })
      : fetch(input, init),
  )
  await user.wait(DAY)
  vi.unstubAllGlobals()
  expect(getResources(user.account)?.nominations).toEqual(nominations)

  const leavingTooLittle = await user.prepare({ mode: 'unbond', amount: dot(120) })
  expect(leavingTooLittle.errors.amount).toMatchObject({ name: 'PolkadotBondMinimumAmount' })
  const early = await user.prepare({ mode: 'withdrawUnbonded' })
  expect(early.errors.amount).toMatchObject({ name: 'PolkadotNoUnlockedBalance' })

  expect((await run({ mode: 'unbond', amount: dot(60) })).value).toEqual(dot(60))
  expect(readStake()).toEqual([150, 60, 0])
  await run({ mode: 'rebond', amount: dot(20) })
  expect(readStake()).toEqual([150, 40, 0])
  const [unlocking] = getResources(user.account)?.unlockings ?? []
  const days = (Number(unlocking?.completionDate) - Date.now()) / DAY
  expect(days > 26 && days <= 28).toBe(true) // a new day may have begun

  await run({ mode: 'chill' })
  const inVain = await user.prepare({ mode: 'chill' })
  expect(inVain.warnings.amount?.name).toBe('PolkadotNoNominations')
  expect(getResources(user.account)?.nominations).toEqual([])
  await run({ mode: 'unbond', useAllAmount: true })
  expect(readStake()).toEqual([150, 150, 0])

  await user.wait(29 * DAY)
  expect(readStake()).toEqual([150, 150, 150])
  expect(mayWithdraw(user.account)).toBe(true)
  const { hash, extra } = await user.send({ mode: 'withdrawUnbonded' })
  expect(mayWithdraw(user.account)).toBe(false)
  await user.wait()
  const withdrawal = user.account.operations.find(one => one.hash === hash)
  expect(extra.withdrawUnbondedAmount).toBe(dot(150).toFixed())
  expect(withdrawal?.extra.withdrawUnbondedAmount).toBe(dot(150).toFixed())
  expect(readStake()).toEqual([0, 0, 0])
  expect(getResources(user.account)?.controller).toBeNull()
  expect(user.account.spendableBalance).toEqual(user.account.balance)
})

test('the chain’s own refusals are told before the device is asked', async () => {
  const nobody = await user.prepare({ mode: 'setController' })
  expect(nobody.errors.amount).toMatchObject({ name: 'PolkadotUnauthorizedOperation' })
  await run({ mode: 'bond', amount: dot(60) })
  const choice = await user.prepare({ mode: 'nominate', validators: [friend] })
  expect(choice.errors.amount).toMatchObject({ name: 'PolkadotNotValidator' })
})

test('coins and stake are told of the same block', async () => {
  await user.send({ mode: 'bond', amount: dot(10) })
  const { fetch } = globalThis
  const answers: Promise<Response>[] = []
  let readings = 0
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    if (String(request[1]?.body).includes('state_queryStorageAt') && ++readings === 2) {
      await Promise.all(answers)
      vi.setSystemTime(Date.now() + 20_000)
    }
    const answer = fetch(...request)
    answers.push(answer)
    return answer
  })
  const { balance, spendableBalance, ...account } = await user.sync(user.account)
  vi.unstubAllGlobals()
  const staked = (account as PolkadotAccount).polkadotResources?.lockedBalance
  expect([staked, balance.minus(spendableBalance)]).toEqual([dot(70), dot(70)])
  await user.wait()
})

test('a payment leaves what the chain wants to stay, and everything leaves nothing', async () => {
  const left = user.account.spendableBalance.minus(dot(0.005))
  const most = await user.prepare({ recipient: friend, amount: left })
  expect(most.errors.amount).toMatchObject({ name: 'NotEnoughSpendableBalance' })
  const dust = await user.prepare({ recipient: validators[0], amount: dot(0.001) })
  expect(dust.errors.amount).toMatchObject({
    name: 'NotEnoughBalanceBecauseDestinationNotCreated',
    minimalAmount: expect.stringMatching(/^0.01\sDOT$/),
  })

  // Something is bonded, so that the account must go on.
  const all = await user.prepare({ recipient: friend, useAllAmount: true })
  expect(all.amount.plus(all.estimatedFees)).toEqual(user.account.spendableBalance.minus(dot(0.01)))
  await run({ recipient: friend, useAllAmount: true })
  expect(user.account.spendableBalance.gte(dot(0.01))).toBe(true)
  expect(user.account.spendableBalance.lt(dot(0.0101))).toBe(true)
})

test('who has signed too late can try again', async () => {
  const { transaction } = await user.prepare({ recipient: friend, amount: dot(1) })
  const signedOperation = await user.sign(user.account, transaction)
  // Seven minutes
  for (let block = 0; block < 70; block++) chains.get('assethub_polkadot')?.close()
  const sending = user.bridge.broadcast({ account: user.account, signedOperation })
  await expect(sending).rejects.toMatchObject({ name: 'TransactionExpired' })
})

test('what is frozen is enough to keep an account', async () => {
  const asset = { type: 'native' }
  const frozen = 4n * 10n ** 10n
  const balances = [
    { value: 3n * frozen, locked: frozen, asset, details: { isNeeded: true, frozen } },
  ]
  const { freshAddress: sender } = user.account
  const payment = { type: 'send', sender, recipient: friend, amount: 0n, useAllAmount: true, asset }
  const { amount, warnings } = await polkadotApi.validateIntent(
    createCoinApiContext('assethub_polkadot'),
    { intentType: 'transaction', ...payment } as PolkadotIntent,
    balances,
  )
  expect(amount).toBe(2n * frozen)
  // The device shows no sum, and the chain takes all that is there by then.
  expect(warnings.amount).toMatchObject({ name: 'WholeBalanceWarning' })
})

test('validators are those of the chain, the elected ones first', async () => {
  const list = await getValidators(createCoinApiContext('assethub_polkadot'))
  expect(list).toHaveLength(validators.length)
  expect(list.slice(-2).map(({ details }) => details?.isElected)).toEqual([false, false])
  const first = list.find(({ address }) => address === validators[1])
  expect(first).toMatchObject({ commissionRate: '0.02', details: { isElected: true } })
  const { polkadotResources } = user.account as PolkadotAccount
  expect(polkadotResources?.controller).toBe(user.account.freshAddress)
})

test('who bonds everything can still pay for taking it back', async () => {
  const wallet = await openTestWallet('westend')
  const other = followAccount<PolkadotTransaction>(wallet, (await wallet.scan())[0])
  await other.run({ mode: 'bond', useAllAmount: true })
  await other.run({ mode: 'unbond', useAllAmount: true })
  await other.wait(8 * DAY)
  await other.run({ mode: 'withdrawUnbonded' })
  await other.sandbox.stop()
})
