import { serializeSignDoc } from '@cosmjs/amino'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { hexToBytes } from '@noble/hashes/utils.js'
import { expect, test, vi } from 'vitest'
import { reviewRawTransaction } from '#coins/cosmos/transaction/review-raw-transaction.ts'
import type { CosmosTransaction } from '#coins/cosmos/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Account } from '#core/model/account.ts'
import { toSignFlowInfos } from '#wallet-api/handlers/sign-flow-infos.ts'
import { deserializeTransaction } from '#wallet-api/sdk/app-transaction.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { getSigned, openTestWallet, sumOperations } from '../../test-wallet.ts'
import { chains, friendOn, road, validatorsOf } from '../cosmos.ts'
import { EPOCH } from './chain.ts'
import { dydxDollars, networks } from './networks.ts'

const DAY = 24 * 60 * 60 * 1000

async function open(id: string) {
  holdClock()
  const wallet = await openTestWallet(id)
  const [harbour = '', north = ''] = validatorsOf(id).map(({ address }) => address)
  const bench = followAccount<CosmosTransaction>(wallet, (await wallet.scan())[0])
  return Object.assign(bench, {
    harbour,
    north,
    units: (amount: number) =>
      new BigNumber(amount).shiftedBy(wallet.currency.units[0]?.magnitude ?? 0),
    stakes: () => {
      const { delegations = [], unbondings = [] } = bench.account.stakingResources ?? {}
      return {
        staked: Object.fromEntries(
          delegations.map(one => [one.validatorName, one.amount.toFixed()]),
        ),
        leaving: unbondings.map(({ amount }) => amount.toFixed()),
      }
    },
  })
}

test.each(['cosmos', 'osmo', 'injective', 'axelar'])(
  '%s: a stake earns, moves, is claimed, staked again and comes back',
  async id => {
    const bench = await open(id)
    const { harbour, north, units, run, prepare, wait, stakes } = bench
    const { balance } = bench.account

    const { operation: staked } = await run({
      mode: 'delegate',
      valAddress: harbour,
      amount: units(100),
    })
    expect(staked.extra.validators).toEqual([{ address: harbour, amount: units(100).toFixed() }])
    expect(bench.account.balance.toFixed()).toBe(balance.minus(staked.fee).toFixed())
    expect(stakes()).toEqual({ staked: { Harbour: units(100).toFixed() }, leaving: [] })

    await wait(30 * DAY)
    const { operations: claimed } = await run({ mode: 'claimReward', valAddress: harbour })
    expect(claimed.map(({ type }) => type).toSorted()).toEqual(['FEES', 'REWARD'])
    await wait(30 * DAY)
    const compound = { mode: 'compoundReward', valAddress: harbour, useAllAmount: true } as const
    const { operations: compounded } = await run(compound)
    expect(compounded.map(({ type }) => type).toSorted()).toEqual(['DELEGATE', 'REWARD'])
    expect(compounded.find(({ type }) => type === 'REWARD')?.senders).toEqual([harbour])

    const move = { mode: 'redelegate', valAddress: harbour, dstValAddress: north } as const
    await run({ ...move, amount: units(60) })
    const back = { ...move, valAddress: north, dstValAddress: harbour, amount: units(1) }
    expect((await prepare(back)).errors.redelegation?.name).toBe('CosmosRedelegationInProgress')

    const tooMuch = await prepare({ mode: 'undelegate', valAddress: north, amount: units(61) })
    expect(tooMuch.errors.amount?.name).toBe('NotEnoughDelegationBalance')
    await run({ mode: 'undelegate', valAddress: north, useAllAmount: true })
    expect(stakes().leaving).toEqual([units(60).toFixed()])
    const before = bench.account
    await wait(22 * DAY)
    expect(stakes().leaving).toEqual([])
    expect(bench.account.balance.toFixed()).toBe(before.balance.toFixed())
    expect(bench.account.spendableBalance.minus(before.spendableBalance).toFixed()).toBe(
      units(60).toFixed(),
    )

    // Enough stays to take it back; then all that is free can leave.
    await run({ mode: 'delegate', valAddress: north, useAllAmount: true })
    await run({ mode: 'undelegate', valAddress: north, amount: units(10) })
    const all = { recipient: friendOn(id), useAllAmount: true }
    expect((await prepare(all)).warnings.amount?.name).toBe('RecommendUndelegation')
    await run(all)
    expect(bench.account.spendableBalance.isZero()).toBe(true)
    await bench.sandbox.stop()
  },
)

test('what is only shown stops neither an account nor a payment', async () => {
  const bench = await open('coreum')
  const { harbour, north, units, run, prepare, wait } = bench
  await run({ mode: 'delegate', valAddress: harbour, amount: units(100) })
  await run({ mode: 'redelegate', valAddress: harbour, dstValAddress: north, amount: units(1) })
  await wait(5 * DAY)
  const before = bench.account
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) =>
    /\/(rewards|redelegations|validators|params)\b/.test(String(input))
      ? new Response('refused', { status: 400 })
      : fetch(input, init),
  )
  await wait(DAY)
  const { stakingResources, balance } = bench.account
  expect(balance).toEqual(before.balance)
  expect(stakingResources?.redelegations).toEqual(before.stakingResources?.redelegations)
  const { pendingRewardsBalance } = before.stakingResources ?? {}
  expect(pendingRewardsBalance?.gt(0)).toBe(true)
  expect(stakingResources?.pendingRewardsBalance).toEqual(pendingRewardsBalance)

  const payment = { recipient: friendOn('coreum'), amount: units(1), memo: 'For lunch' }
  expect((await prepare(payment)).errors).toEqual({})
  const return_ = { mode: 'undelegate', valAddress: harbour, amount: units(1) } as const
  expect((await prepare(return_)).errors).toEqual({})
  vi.unstubAllGlobals()
  await bench.sandbox.stop()
})

test('an app that names too little gas for its stake loses no fee', async () => {
  const bench = await open('persistence')
  const { harbour, units, run } = bench
  const fees = new BigNumber(5000)
  const asked = { mode: 'delegate', valAddress: harbour, amount: units(10), fees } as const
  const { operation } = await run({ ...asked, gas: new BigNumber(30_000) })
  expect(operation.fee).toEqual(fees)
  await bench.sandbox.stop()
})

test('an unreadable transaction has only what may be new asked for in parts', async () => {
  const bench = await open('stride')
  const goOn = async (time: number) => {
    for (let blocks = 0; blocks < 200; blocks++) chains.get('stride')?.close()
    await bench.wait(time)
  }
  // At midnight all would be read anew.
  await goOn(new Date().setUTCHours(30) - Date.now())
  await bench.run({ recipient: friendOn('stride'), amount: bench.units(1) })
  await goOn(DAY / 2)
  const asked = vi.spyOn(globalThis, 'fetch')
  await goOn(60_000)
  const searches = asked.mock.calls.filter(([url]) => String(url).includes('transfer.recipient'))
  expect(searches.length).toBeLessThan(4)
  asked.mockRestore()
  await bench.sandbox.stop()
})

test('dYdX pays in dollars, which can be claimed though there is no DYDX among them', async () => {
  const bench = await open('dydx')
  const { harbour, units, run, wait } = bench
  await run({ mode: 'delegate', valAddress: harbour, amount: units(100) })
  await wait(30 * DAY)
  const [stake] = bench.account.stakingResources?.delegations ?? []
  expect(stake).toMatchObject({
    otherRewards: { [dydxDollars]: expect.stringMatching(/^\d{5,}$/) },
  })
  expect(stake?.pendingRewards.isZero()).toBe(true)

  const { operations: claimed } = await run({ mode: 'claimReward', valAddress: harbour })
  const { otherRewards } = claimed.find(({ type }) => type === 'REWARD')?.extra ?? {}
  const held = chains.get('dydx')?.state().coins.get(`${bench.account.freshAddress} ${dydxDollars}`)
  expect(otherRewards).toEqual({ [dydxDollars]: String(held) })

  // While it is pending, too, a claim takes nothing back.
  const { senders, extra } = await bench.send({ mode: 'claimReward', valAddress: harbour })
  expect([senders, extra]).toEqual([[harbour], {}])
  await bench.sandbox.stop()
})

test('what waits for the end of Babylon’s epoch is neither lost nor counted twice', async () => {
  const bench = await open('babylon')
  const { harbour, north, units, run, wait, stakes } = bench
  const goToNextEpoch = async () => {
    const chain = chains.get('babylon')
    do chain?.close()
    while ((chain?.getBlock()?.height ?? 0) % EPOCH !== 0)
    // Without `wait`, which adds up the history: what an epoch's end pays stands in no transaction.
    vi.setSystemTime(Date.now() + 20_000)
    bench.account = await bench.sync(bench.account)
  }
  await goToNextEpoch()
  await run({ mode: 'delegate', valAddress: harbour, amount: units(100) })
  // Only the chain's own list names the validator.
  expect(stakes()).toEqual({ staked: { undefined: units(100).toFixed() }, leaving: [] })
  await goToNextEpoch()
  expect(stakes()).toEqual({ staked: { Harbour: units(100).toFixed() }, leaving: [] })

  await wait(30 * DAY)
  await run({ mode: 'claimReward', valAddress: harbour })
  await run({ mode: 'undelegate', valAddress: harbour, amount: units(30) })
  await run({
    mode: 'redelegate',
    valAddress: harbour,
    dstValAddress: north,
    amount: units(20),
  })
  expect(stakes().leaving).toEqual([units(30).toFixed()])
  expect(stakes().staked.Harbour).toBe(units(50).toFixed())
  // The chain would take the fee, and leave the stake where it has just arrived.
  const onward = { mode: 'redelegate', valAddress: north, dstValAddress: harbour } as const
  const { errors } = await bench.prepare({ ...onward, amount: units(20) })
  expect(errors.redelegation?.name).toBe('CosmosRedelegationInProgress')
  await run({ mode: 'compoundReward', valAddress: harbour, useAllAmount: true })

  // Without the queue, coins would be missing; but only for those who have staked in this epoch.
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) =>
    String(input).includes('/messages')
      ? new Response('refused', { status: 400 })
      : fetch(input, init),
  )
  await expect(bench.sync(bench.account)).rejects.toThrow('refused')
  await goToNextEpoch()
  expect(stakes().staked).toMatchObject({ 'Northern Light': units(20).toFixed() })
  vi.unstubAllGlobals()
  await bench.sandbox.stop()
})

test('the document of an embedded app is reviewed, and signed as it stands', async () => {
  const { account, bridge, harbour, sandbox } = await open('cosmos')
  const value = { proposal_id: '7', voter: account.freshAddress, option: 1 }
  const document = {
    msgs: [{ type: 'cosmos-sdk/MsgVote', value }],
    chain_id: 'cosmoshub-4',
    account_number: '8',
    sequence: '0',
    memo: 'For & against',
    fee: {
      amount: [
        { denom: 'ibc/AB', amount: '7' },
        { denom: 'uatom', amount: '900' },
      ],
      gas: '90000',
    },
  }
  const transaction = JSON.stringify(document)
  const { kind, fee, details } = reviewRawTransaction({ account, transaction })
  expect([kind, fee?.toFixed()]).toEqual(['Vote', '900'])
  expect(details).toContainEqual(['proposal_id', '7'])
  expect(details).toContainEqual(['fee', '7 × ibc/AB'])

  const sign = (transaction: string) =>
    getSigned(bridge.signRawOperation({ account, deviceId: '', transaction }))
  const { signature } = await sign(transaction)
  const key = hexToBytes(account.xpub ?? '')
  expect(secp256k1.verify(hexToBytes(signature), serializeSignDoc(document), key)).toBe(true)
  const broken = sign(JSON.stringify({ ...document, account_number: 8 }))
  await expect(broken).rejects.toThrow('account_number and sequence must be strings')

  // Apps name validators in a list, and the account as if it were paid.
  const asked = {
    family: 'cosmos',
    mode: 'redelegate',
    amount: '0',
    recipient: account.freshAddress,
    sourceValidator: harbour,
    validators: [{ address: 'target', amount: '5' }],
  }
  const { kovaTx } = await toSignFlowInfos(account, deserializeTransaction(asked))
  expect(kovaTx).toMatchObject({
    mode: 'redelegate',
    recipient: '',
    valAddress: harbour,
    dstValAddress: 'target',
    amount: new BigNumber(5),
  })
  await sandbox.stop()
})

test('all other networks open, find an account and pay', async () => {
  const walked = new Set(road.map(({ currencyId }) => currencyId))
  const others = networks.filter(({ id }) => !walked.has(id))
  const wallet = await openTestWallet('cosmos')
  for (const { id } of others) {
    const account = (await wallet.scan(getCryptoCurrencyById(id)))[0] as Account
    expect(sumOperations(account)).toEqual(account.balance)
    const payment = { recipient: friendOn(id), amount: new BigNumber(5000) }
    const signedOperation = await wallet.sign(account, await wallet.prepare(account, payment))
    await wallet.bridge.broadcast({ account, signedOperation })
  }
  expect(others.length).toBeGreaterThan(5)
  await wallet.sandbox.stop()
})
