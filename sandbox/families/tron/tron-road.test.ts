import { from, lastValueFrom } from 'rxjs'
import { TronWeb, utils } from 'tronweb'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { getTronResources } from '#coins/tron/account.ts'
import { tronSigner } from '#coins/tron/signer.ts'
import type { TronTransaction } from '#coins/tron/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getLocalCoinApi } from '#core/coin-modules/coin-module-registry.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import { followAccount } from '../../test-account.ts'
import { getSigned, openTestWallet, sumOperations } from '../../test-wallet.ts'
import { bitTorrentOld, chain, execute, friend, usdt, witnesses } from '../tron.ts'
import type { Block } from './chain.ts'
import { addressAt } from './keys.ts'
import { UNSTAKING_TIME } from './state.ts'

type Follower = ReturnType<typeof followAccount<TronTransaction>>
let user: Follower
let other: Follower

beforeAll(async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const wallet = await openTestWallet('tron')
  ;[user, other] = (await wallet.scan()).map(account => followAccount(wallet, account)) as [
    Follower,
    Follower,
  ]
})
afterAll(async () => {
  await user.sandbox.stop()
  vi.useRealTimers()
})

const trx = (amount: number) => new BigNumber(amount).shiftedBy(6)
const stranger = addressAt(77)
const findToken = (holder: Account, id = usdt.id) =>
  holder.subAccounts?.find(({ token }) => token.id === id)

async function run(patch: Partial<TronTransaction>): Promise<Operation> {
  const { balance } = user.account
  const { operation, estimatedFees, totalSpent } = await user.run(patch)
  expect(operation.fee.lte(estimatedFees)).toBe(true)
  if (operation.type !== 'REWARD') {
    expect(balance.minus(user.account.balance).lte(totalSpent)).toBe(true)
  }
  return operation
}

function refuse(questions: RegExp, answer: Response): void {
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
    questions.test(String(request[0])) ? answer.clone() : fetch(...request),
  )
}

test('a message longer than one part is signed by the account', async () => {
  const message = `Grüße ${'x'.repeat(300)}`
  const signing = withDevice('')(transport =>
    from(tronSigner.messageSigner?.signMessage(transport, user.account, { message }) ?? []),
  )
  const { signature } = await lastValueFrom(signing)
  expect(utils.message.verifyMessage(message, signature)).toBe(user.account.freshAddress)
})

test('tokens of both kinds are found and sent, also from an address without any coins', async () => {
  expect(findToken(other.account)?.balance).toEqual(trx(12))
  expect(other.account.used).toBe(true)
  const tokenAccount = findToken(other.account)
  const poor = await other.prepare({
    subAccountId: tokenAccount?.id,
    recipient: friend,
    amount: trx(5),
  })
  expect(poor.errors).toMatchObject({ gasLimit: { name: 'NotEnoughParentBalanceForFees' } })

  for (const [{ id }, held] of [
    [usdt, 320],
    [bitTorrentOld, 75],
  ] as const) {
    const subAccountId = findToken(user.account, id)?.id ?? null
    const operation = await run({ subAccountId, amount: trx(20), recipient: friend })
    expect(operation).toMatchObject({ type: 'FEES' })
    expect(operation.subOperations).toMatchObject([
      { type: 'OUT', value: trx(20), recipients: [friend] },
    ])
    expect(findToken(user.account, id)?.balance).toEqual(trx(held - 20))
  }
  const { blockHeight, fee } = user.account.operations.find(one =>
    one.subOperations?.some(({ accountId }) => accountId === findToken(user.account)?.id),
  ) as Operation
  const { getBlock } = await getLocalCoinApi('tron')
  const { transactions } = await getBlock(createCoinApiContext('tron'), blockHeight ?? 0)
  const transfer = { type: 'transfer', asset: { assetReference: usdt.contractAddress } }
  expect(transactions).toMatchObject([
    {
      fees: BigInt(fee.toFixed()),
      operations: [
        { ...transfer, amount: -20_000_000n, peer: friend },
        { ...transfer, amount: 20_000_000n, address: friend },
      ],
    },
  ])

  const all = { subAccountId: findToken(user.account)?.id ?? null, useAllAmount: true }
  await run({ ...all, recipient: friend })
  expect(findToken(user.account)?.balance).toEqual(trx(0))
})

test('a new recipient costs more, and everything can be sent', async () => {
  const { estimatedFees } = await user.prepare({ recipient: stranger, amount: trx(3) })
  expect(estimatedFees).toEqual(trx(1.1))
  const { fee } = await run({ recipient: stranger, amount: trx(3) })
  expect(fee).toEqual(trx(1.1))
  expect((await user.prepare({ recipient: stranger, amount: trx(3) })).estimatedFees.lt(fee)).toBe(
    true,
  )
})

test('everything goes behind payments that will use up what is free', async () => {
  const { freshAddress: to_address } = other.account
  execute({ type: 'TransferContract', value: { to_address, amount: trx(20).toNumber() } })
  await other.wait()
  await other.send({ recipient: friend, amount: trx(1) })
  await other.send({ recipient: friend, amount: trx(2) })
  await other.run({ recipient: friend, useAllAmount: true })
  expect(other.account.balance).toEqual(trx(0))
})

test('an app’s own transaction is signed, and what a contract gives back is counted', async () => {
  const { id, time } = chain.getBlock() as Block
  const value = {
    owner_address: TronWeb.address.toHex(user.account.freshAddress),
    contract_address: TronWeb.address.toHex(addressAt(50)),
    call_value: 10_000_000,
    data: 'd0e30db0',
  }
  const raw = utils.transaction.txJsonToPb({
    raw_data: {
      contract: [{ type: 'TriggerSmartContract', parameter: { value } }],
      ref_block_bytes: id.slice(12, 16),
      ref_block_hash: id.slice(16, 32),
      expiration: time + 600_000,
      timestamp: time,
      fee_limit: 5_000_000,
    },
  })
  const transaction = utils.transaction.txPbToRawDataHex(raw)
  const signing = user.bridge.signRawOperation({ account: user.account, transaction, deviceId: '' })
  const { balance } = user.account
  await user.bridge.broadcast({ account: user.account, signedOperation: await getSigned(signing) })
  await user.wait()
  const [call, back] = user.account.operations
  expect([call, back]).toMatchObject([{ type: 'OUT' }, { type: 'IN', hash: call?.hash }])
  expect(user.account.balance).toEqual(balance.minus(call?.value ?? 0).plus(trx(5)))
  expect(sumOperations(user.account).toFixed()).toBe(user.account.balance.toFixed())
})

test('what is staked votes, earns and comes back', async () => {
  const { balance } = user.account
  const energy = { familySpecificData: { resource: 'ENERGY' } }
  const little = await user.prepare({ mode: 'freeze', amount: trx(0.5), ...energy })
  expect(little.errors).toMatchObject({ amount: { name: 'StakeBelowMinimum' } })
  expect(await run({ mode: 'freeze', amount: trx(1000), ...energy })).toMatchObject({
    type: 'FREEZE',
    extra: { frozenAmount: trx(1000).toFixed() },
  })
  expect(user.account.spendableBalance.lte(balance.minus(trx(1000)))).toBe(true)
  expect(getTronResources(user.account)).toMatchObject({
    tronPower: 1000,
    energy: new BigNumber(10_000),
  })

  const votes = witnesses.slice(0, 2).map(({ address }) => ({ address, voteCount: 500 }))
  const greedy = votes.map(vote => ({ ...vote, voteCount: 501 }))
  const refused = await user.prepare({ mode: 'vote', familySpecificData: { votes: greedy } })
  expect(refused.errors).toMatchObject({ votes: { name: 'TronNotEnoughVotes' } })
  await run({ mode: 'vote', familySpecificData: { votes } })
  expect(getTronResources(user.account)?.votes).toMatchObject([
    { ...votes[0], name: 'harbour.example' },
    votes[1],
  ])

  // Names, rewards and what pays for transactions are only shown: the account can do without.
  refuse(/listwitnesses|getReward|getaccountresource/, new Response('no', { status: 404 }))
  await user.wait(600_000)
  vi.unstubAllGlobals()
  expect(getTronResources(user.account)).toMatchObject({ votes, energy: new BigNumber(10_000) })

  // Another wallet lends some of it out.
  const value = {
    owner_address: user.account.freshAddress,
    receiver_address: friend,
    resource: 'ENERGY',
  }
  execute({ type: 'DelegateResourceContract', value: { ...value, balance: trx(300).toNumber() } })
  await user.wait()
  expect(getTronResources(user.account)?.delegatedFrozen.energy?.amount).toEqual(trx(300))
  const lent = { mode: 'unDelegateResource', recipient: friend, ...energy } as const
  const tooMuch = await user.prepare({ ...lent, amount: trx(301) })
  expect(tooMuch.errors).toMatchObject({ amount: { name: 'NotEnoughBalance' } })
  expect(await run({ ...lent, amount: trx(300) })).toMatchObject({
    type: 'UNDELEGATE_RESOURCE',
    extra: { unDelegatedAmount: trx(300).toFixed(), receiverAddress: friend },
  })

  await user.wait(24 * 3_600_000)
  const reward = getTronResources(user.account)?.unwithdrawnReward
  expect(reward?.gt(0)).toBe(true)
  const claimed = await run({ mode: 'claimReward' })
  expect(claimed.value.gte(reward as BigNumber)).toBe(true)
  // The next sync may find a receipt. Of what is older, the node has none.
  refuse(/gettransactioninfobyid/, Response.json({}))
  const countClaims = async () =>
    (await user.scan())[0]?.operations.filter(({ type }) => type === 'REWARD').length
  expect(await countClaims()).toBe(0)
  vi.setSystemTime(Date.now() + 3_600_000)
  expect(await countClaims()).toBe(1)
  vi.unstubAllGlobals()
  const again = await user.prepare({ mode: 'claimReward' })
  expect(again.errors).toMatchObject({ amount: { name: 'TronRewardClaimedToday' } })

  const most = await user.prepare({ mode: 'unfreeze', useAllAmount: true, ...energy })
  expect(most.amount).toEqual(trx(1000))
  const wrong = await user.prepare({ mode: 'unfreeze', amount: trx(1) })
  expect(wrong.errors).toMatchObject({ amount: { name: 'NotEnoughBalance' } })
  await run({ mode: 'unfreeze', useAllAmount: true, ...energy })
  const early = await user.prepare({ mode: 'withdrawExpireUnfreeze' })
  expect(early.errors).toMatchObject({ amount: { name: 'TronNothingToWithdraw' } })

  await user.wait(UNSTAKING_TIME)
  await run({ mode: 'withdrawExpireUnfreeze' })
  expect(user.account.spendableBalance).toEqual(user.account.balance)
})

test('a refusal is read from the answer', async () => {
  const { transaction } = await user.prepare({ recipient: friend, amount: trx(1) })
  const late = await user.sign(user.account, transaction)
  vi.setSystemTime(Date.now() + 3_600_000)
  const sending = user.bridge.broadcast({ account: user.account, signedOperation: late })
  await expect(sending).rejects.toMatchObject({ name: 'TransactionExpired' })

  await run({ recipient: friend, useAllAmount: true })
  expect(user.account.spendableBalance.lt(trx(0.3))).toBe(true)
  expect(chain.state().accounts.get(user.account.freshAddress)?.balance).toBe(
    user.account.balance.toNumber(),
  )
})
