import { hexToBytes } from '@noble/hashes/utils.js'
import { expect, test, vi } from 'vitest'
import { getBalance } from '#coins/hedera/history/balances.ts'
import { getRewards } from '#coins/hedera/history/list-operations.ts'
import { fetchListedContracts } from '#coins/hedera/node/listed-contracts.ts'
import { getValidators } from '#coins/hedera/staking/validators.ts'
import { readSigned } from '#coins/hedera/transaction/encode-transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { openTestWallet, sumOperations } from '../../test-wallet.ts'
import { aliased, chain, ferry, friend, owner, reef, shop, usdc, wave } from '../hedera.ts'
import { toEvmAddress } from './state.ts'

const hbar = (amount: number) => new BigNumber(amount).shiftedBy(8)

async function openWallet() {
  holdClock()
  const wallet = await openTestWallet('hedera')
  const user = followAccount(wallet, (await wallet.scan())[0])
  const send = async (patch: Partial<GenericTransaction>) => {
    const { estimatedFees, operation, operations } = await user.run(patch)
    for (const { balance, operations } of user.account.subAccounts ?? []) {
      expect(sumOperations({ operations })).toEqual(balance)
    }
    expect(operation.fee.lte(estimatedFees)).toBe(true)
    return { account: user.account, operations }
  }
  return { ...user, check: user.prepare, send }
}

const findToken = ({ subAccounts = [] }: Account, { id }: { id: string }) => {
  const found = subAccounts.find(({ token }) => token.id === id)
  if (!found) throw new Error(`The account has no ${id}`)
  return found
}

test('coins are staked, moved, rewarded and free again, and can be spent all the time', async () => {
  const { send, check, sandbox } = await openWallet()
  const staked = await send({ mode: 'delegate', valId: '4' })
  expect(staked.operations).toMatchObject([{ type: 'DELEGATE', hasFailed: false }])
  expect(staked.account.spendableBalance).toEqual(staked.account.balance)
  expect(staked.account.stakingResources?.delegations).toMatchObject([
    {
      validatorAddress: '0.0.7',
      validatorName: 'Northern University',
      amount: staked.account.balance,
    },
  ])
  const again = await check({ mode: 'redelegate', valId: '4' })
  expect(again.errors.stakingNodeId).toMatchObject({ name: 'HederaRedundantStakingNodeIdError' })
  const nothing = await check({ mode: 'claimReward' })
  expect(nothing.errors.noRewardsToClaim).toMatchObject({ name: 'HederaNoStakingRewardsError' })

  const moved = await send({ mode: 'redelegate', valId: '0' })
  expect(moved.operations).toMatchObject([{ type: 'REDELEGATE' }])
  chain.change(owner, { reward: 3n * 10n ** 8n })
  const claimed = await send({ mode: 'claimReward' })
  const reward = claimed.operations.find(({ type }) => type === 'REWARD')
  expect(reward?.value).toEqual(hbar(3))
  const rewards = await getRewards(owner)
  expect(rewards.items).toMatchObject([{ amount: 3n * 10n ** 8n, transactionHash: reward?.hash }])
  const free = await send({ mode: 'undelegate' })
  expect(free.operations).toMatchObject([{ type: 'UNDELEGATE' }])
  expect(free.account.stakingResources?.delegations).toEqual([])
  chain.change(owner, { stakedAccountId: friend })
  expect((await check({ mode: 'undelegate' })).errors).toEqual({})
  const { items } = await getValidators()
  expect(items.map(({ details }) => details?.overstaked)).toEqual([true, false, false])
  await sandbox.stop()
})

test('what is only shown holds up nothing', async () => {
  const { send, check, sync, sandbox } = await openWallet()
  const { account } = await send({ mode: 'delegate', valId: '4' })
  // By then, no cache has the answers.
  vi.setSystemTime(Date.now() + 360_000)
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) =>
    /results\/0\.0|network\/(nodes|exchangerate)/.test(address)
      ? new Response('', { status: 400 })
      : fetch(address, init),
  )
  const latest = await sync({ ...account, operations: [], syncHash: 'old' })
  expect(latest.syncHash).toBe(account.syncHash)
  expect(findToken(latest, wave).operations).toHaveLength(1)
  expect(latest.stakingResources?.delegations).toMatchObject([
    { validatorName: 'Node 4', status: 'bonded', amount: account.balance },
  ])
  const association = { mode: 'tokenAssociate', assetReference: reef.contractAddress }
  expect((await check(association)).errors).toEqual({})
  vi.unstubAllGlobals()
  await sandbox.stop()
})

test('all is read anew while nobody tells of tokens, and none is lost', async () => {
  const { account, sync, sandbox } = await openWallet()
  const balances = [wave, usdc].map(token => findToken(account, token).balance)
  expect(balances.every(balance => balance.gt(0))).toBe(true)
  fetchListedContracts.reset()
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    if (address.includes('limit=1000')) return new Response('', { status: 503 })
    if (address.endsWith('contracts/call')) return new Response('', { status: 400 })
    const answer = await fetch(address, init)
    if (!address.includes('/tokens?')) return answer
    return new Response((await answer.text()).replace(/"balance":\d+/g, '"balance":null'), answer)
  })
  const latest = await sync({ ...account, syncHash: 'of another list' })
  vi.unstubAllGlobals()
  expect(latest.syncHash).toBe(account.syncHash)
  expect([wave, usdc].map(token => findToken(latest, token).balance)).toEqual(balances)
  await sandbox.stop()
})

test('tokens are accepted and paid, with what their issuers take', async () => {
  const { account, send, check, sandbox } = await openWallet()
  const accepted = await send({
    mode: 'tokenAssociate',
    assetReference: reef.contractAddress,
  })
  expect(accepted.operations).toMatchObject([
    { type: 'ASSOCIATE_TOKEN', extra: { associatedTokenId: reef.contractAddress } },
  ])
  expect(findToken(accepted.account, reef).balance).toEqual(new BigNumber(0))

  const dollars = findToken(account, usdc)
  const amount = new BigNumber(2_500_000)
  const paid = await send({ subAccountId: dollars.id, recipient: friend, amount })
  expect(findToken(paid.account, usdc).balance).toEqual(dollars.balance.minus(amount))
  expect(paid.operations).toMatchObject([
    { type: 'FEES', subOperations: [{ recipients: [friend] }] },
  ])

  const { id: subAccountId } = findToken(account, ferry)
  const tollPayment = { subAccountId, recipient: shop, amount: new BigNumber(100) }
  const status = await check(tollPayment)
  expect(status.estimatedFees.gt(hbar(2))).toBe(true)
  expect(status.warnings.tokenFees).toMatchObject({ fees: expect.stringMatching(/^2\sHBAR$/) })
  const taxed = await send(tollPayment)
  expect(paid.account.balance.minus(taxed.account.balance).gt(hbar(2))).toBe(true)

  const waves = findToken(account, wave)
  // Whoever got them long ago has them still.
  chain.getState().contracts.get(wave.contractAddress)?.set(toEvmAddress(friend), 5n)
  expect(await getBalance(friend)).toContainEqual({
    value: 5n,
    asset: { type: 'erc20', assetReference: wave.contractAddress },
  })
  const lost = { subAccountId: waves.id, recipient: aliased, amount: new BigNumber(1) }
  const { errors } = await check(lost)
  expect(errors.recipient).toMatchObject({ name: 'HederaEvmAddressRequired' })
  const called = await send({
    subAccountId: waves.id,
    recipient: shop,
    useAllAmount: true,
  })
  expect(findToken(called.account, wave).balance).toEqual(new BigNumber(0))
  await sandbox.stop()
})

test('a payment that opens an account is taken, also where nobody tells what it costs', async () => {
  const { send, sandbox } = await openWallet()
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) =>
    address.includes('mode=STATE') ? new Response('', { status: 404 }) : fetch(address, init),
  )
  const paid = await send({ recipient: `0x${'cd'.repeat(20)}`, amount: hbar(1) })
  vi.unstubAllGlobals()
  expect(paid.operations).toMatchObject([{ type: 'OUT', hasFailed: false }])
  await sandbox.stop()
})

test.each([
  ['half a minute fast', -30_000, -30_000],
  ['hours slow', 3 * 3_600_000, 3 * 3_600_000],
  ['right, and the mirror node far behind', -300_000, 0],
])('a payment begins in the network’s time: the clock is %s', async (_, difference, expected) => {
  const { account, prepare, sign, sandbox } = await openWallet()
  const { transaction } = await prepare({ recipient: friend, amount: hbar(1) })
  const { fetch } = globalThis
  const consensus_timestamp = String((Date.now() + difference) / 1000)
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) =>
    address.includes('transactions?limit=10&')
      ? Response.json({ transactions: [{ consensus_timestamp }] })
      : fetch(address, init),
  )
  const { signature } = await sign(account, transaction)
  vi.unstubAllGlobals()
  const { start } = readSigned(hexToBytes(signature))
  expect(Number(start.seconds)).toBe(Math.floor((Date.now() + expected) / 1000) - 5)
  await sandbox.stop()
})

test('what would fail is said before, and what the network refuses is no success', async () => {
  const { account, check, send, prepare, sign, bridge, sandbox, showAddress, sync } =
    await openWallet()
  const subAccountId = findToken(account, ferry).id
  const barred = '0.0.5678901'
  const holding = { balance: 0n, since: '0.0', isFrozen: true }
  chain.open(barred, { tokens: new Map([[ferry.contractAddress, holding]]) })
  chain.close()
  // Dialogs show the first one.
  const names = (problems: Record<string, Error>) =>
    Object.entries(problems).map(([field, { name }]) => [field, name])
  const amount = hbar(100)
  const cases: [Partial<GenericTransaction>, errors: object, warnings: object][] = [
    [{ recipient: '0.0.123-vfmkx' }, { recipient: 'HederaRecipientInvalidChecksum' }, {}],
    [{ recipient: '0.0.999999' }, { recipient: 'HederaRecipientNotFound' }, {}],
    [{ recipient: `0x${'ab'.repeat(20)}` }, {}, {}],
    [
      { recipient: `0x${'abcdef'.padStart(40, '0')}` },
      { recipient: 'HederaRecipientNotFound' },
      {},
    ],
    [{ recipient: owner }, { recipient: 'InvalidAddressBecauseDestinationIsAlsoSource' }, {}],
    [
      { recipient: friend, memo: 'ü'.repeat(51) },
      { transaction: 'HederaMemoExceededSizeError' },
      {},
    ],
    [
      { recipient: friend, subAccountId, amount: new BigNumber(1) },
      {},
      { tokenFees: 'HederaTokenTakesFees', recipient: 'HederaTransferWillFail' },
    ],
    [
      { recipient: barred, subAccountId, amount: new BigNumber(1) },
      {},
      { tokenFees: 'HederaTokenTakesFees', recipient: 'HederaRecipientBarred' },
    ],
    [{ mode: 'delegate' }, { missingStakingNodeId: 'HederaInvalidStakingNodeIdError' }, {}],
    [{ mode: 'tokenAssociate' }, { asset: 'HederaTokenRequired' }, {}],
    [
      { mode: 'tokenAssociate', assetReference: usdc.contractAddress },
      { asset: 'HederaTokenAcceptedAlready' },
      {},
    ],
  ]
  for (const [patch, errors, warnings] of cases) {
    const status = await check({ amount, ...patch })
    expect([names(status.errors), names(status.warnings)]).toEqual(
      [errors, warnings].map(expected => Object.entries(expected)),
    )
  }

  const patch = { recipient: friend, subAccountId, amount: new BigNumber(1) }
  const signedOperation = await sign(account, (await prepare(patch)).transaction)
  const failure = {
    name: 'HederaTransactionFailed',
    reason: 'The recipient has not accepted this token',
  }
  await expect(bridge.broadcast({ account, signedOperation })).rejects.toMatchObject(failure)
  vi.setSystemTime(Date.now() + 20_000)
  // Its history has it by now, which makes it no success.
  await expect(bridge.broadcast({ account, signedOperation })).rejects.toMatchObject(failure)

  const latest = await sync(account)
  expect(latest.operations[0]).toMatchObject({ type: 'FEES', hasFailed: true })
  const rest = await send({ recipient: friend, useAllAmount: true })
  expect(rest.account.balance.lt(hbar(0.01))).toBe(true)

  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) =>
    address.includes(`accounts/${owner}?`)
      ? new Response('Closed for maintenance')
      : fetch(address, init),
  )
  await expect(showAddress(account)).rejects.toMatchObject({ name: 'UnexpectedHttpAnswer' })
  vi.unstubAllGlobals()
  // Somebody else's key stands behind the account by now.
  chain.change(owner, { key: 'ab'.repeat(32) })
  await expect(showAddress(account)).rejects.toMatchObject({ name: 'WrongDeviceForAccount' })
  await sandbox.stop()
})
