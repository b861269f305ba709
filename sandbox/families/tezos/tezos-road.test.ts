import { firstValueFrom, from } from 'rxjs'
import { afterEach, expect, test, vi } from 'vitest'
import { getTezosStakingInfo } from '#coins/tezos/account.ts'
import { tezosApi } from '#coins/tezos/coin-api.ts'
import { listOperations } from '#coins/tezos/history/list-operations.ts'
import { tezosSigner } from '#coins/tezos/signer.ts'
import { hasTransaction } from '#coins/tezos/transaction/broadcast.ts'
import { reviewRawTransaction } from '#coins/tezos/transaction/review-raw-transaction.ts'
import type { TezosTransaction } from '#coins/tezos/transaction.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { getSigned, openTestWallet, sumOperations } from '../../test-wallet.ts'
import { bakers, chain, friend, ownAddress, payCoins, tokens } from '../tezos.ts'
import { factory } from './run.ts'

const DAY = 24 * 3_600_000
const tez = (amount: number) => new BigNumber(amount).shiftedBy(6)
const [harbour = '', north = '', rivers = ''] = bakers.map(({ address }) => address)
const ACCOUNT_COST = 257 * 250

afterEach(() => void vi.unstubAllGlobals())

async function open(findAccount = (account: Account) => account.freshAddress === ownAddress(0)) {
  holdClock()
  const wallet = await openTestWallet('tezos')
  const bench = followAccount<TezosTransaction>(wallet, (await wallet.scan()).find(findAccount))
  return Object.assign(bench, {
    /** What leaves the account is what was reviewed. */
    async act(patch: Partial<TezosTransaction>): Promise<Operation> {
      const { operation, estimatedFees } = await bench.run(patch)
      // What a contract stores may grow by some bytes until then.
      const spare = patch.subAccountId ? 20 * 250 : 0
      expect(estimatedFees.minus(operation.fee).toNumber()).toBeOneOf([0, spare])
      return operation
    },
    info: () => getTezosStakingInfo(bench.account),
  })
}

test('an account delegates, stakes, takes back and withdraws; nothing is lost or counted twice', async () => {
  const bench = await open()
  const { act, wait, info, findErrors } = bench
  expect(await findErrors({ mode: 'stake', amount: tez(10) })).toEqual({
    amount: 'MustDelegateBeforeStaking',
  })
  expect(await findErrors({ mode: 'delegate', recipient: friend })).toEqual({
    recipient: 'TezosNotABaker',
  })

  // The first operation also tells the chain the account's key.
  const { fee } = await act({ mode: 'delegate', recipient: north })
  expect(fee.gt(400)).toBe(true)
  expect(await findErrors({ mode: 'delegate', recipient: north })).toEqual({
    recipient: 'InvalidAddressBecauseAlreadyDelegated',
  })
  expect(await findErrors({ mode: 'stake', amount: tez(10) })).toEqual({
    amount: 'TezosStakeRefusedByBaker',
  })
  await act({ mode: 'delegate', recipient: harbour })
  expect(info()).toMatchObject({ isDelegated: true, isStaked: false, delegateAddress: harbour })

  const { balance } = bench.account
  const staked = await act({ mode: 'stake', amount: tez(100) })
  expect(bench.account.balance.toFixed()).toBe(balance.minus(staked.fee).toFixed())
  expect(info().stakedBalance.toFixed()).toBe(tez(100).toFixed())
  expect(bench.account.spendableBalance.toFixed()).toBe(
    bench.account.balance.minus(tez(100)).toFixed(),
  )

  expect(await findErrors({ mode: 'unstake', amount: tez(101) })).toEqual({
    amount: 'TezosNotEnoughStaked',
  })
  await act({ mode: 'unstake', amount: tez(30) })
  const [position] = info().unstakingPositions
  expect(position?.details).toMatchObject({ validatorName: 'Harbour Bakery' })
  expect(new Date(String(position?.details?.unlockTime)).getTime()).toBe(
    Number(position?.createdAt) + 4 * DAY,
  )
  // Another baker gets all back, and must wait for it.
  await act({ mode: 'delegate', recipient: rivers })
  expect(await findErrors({ mode: 'stake', amount: tez(1) })).toEqual({
    amount: 'TezosStakeBlockedByPendingUnstake',
  })

  await wait(4 * DAY)
  expect(info().unstakedFinalizable.toFixed()).toBe(tez(100).toFixed())
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
    String(request[0]).includes('unstake_requests')
      ? new Response('', { status: 400 })
      : fetch(...request),
  )
  vi.setSystemTime(Date.now() + 3 * 60_000)
  expect(await findErrors({ mode: 'finalize_unstake' })).toEqual({})
  vi.stubGlobal('fetch', fetch)
  await act({ mode: 'finalize_unstake' })
  expect(info()).toMatchObject({ hasUnstaking: false, isStaked: false })
  expect(bench.account.spendableBalance.toFixed()).toBe(bench.account.balance.toFixed())

  // Enough stays to take all of it back.
  await act({ mode: 'stake', useAllAmount: true })
  await act({ mode: 'unstake', useAllAmount: true })
  expect(info().isStaked).toBe(false)
  await wait(4 * DAY)
  await act({ mode: 'finalize_unstake' })

  // A delegated account keeps the smallest unit; then it can be emptied.
  await act({ recipient: friend, useAllAmount: true })
  expect(bench.account.balance.toFixed()).toBe('1')
  payCoins(bench.account.freshAddress, 5)
  await wait()
  await act({ mode: 'undelegate' })
  expect(info().isDelegated).toBe(false)
  await act({ recipient: friend, useAllAmount: true })
  expect(bench.account.balance.isZero()).toBe(true)

  // A page may end between the parts of one operation.
  const read = (limit: number) =>
    readAllPages(cursor =>
      listOperations(createCoinApiContext('tezos'), bench.account.freshAddress, {
        minHeight: 0,
        limit,
        ...(cursor && { cursor }),
      }),
    )
  const all = await read(100)
  for (const limit of [2, 3, 5]) expect(await read(limit)).toEqual(all)

  // The indexer has not read the last blocks yet.
  const [last] = all
  const unread = chain.getBlock((last?.tx.block.height ?? 0) - 1)
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
    if (String(input).endsWith('/v1/head')) return Response.json(unread)
    return String(input).includes('/v1/operations/') ? Response.json([]) : fetch(input, init)
  })
  const isKnown = (hash = '') => hasTransaction(createCoinApiContext('tezos'), hash)
  expect(await isKnown(last?.tx.hash)).toBe(true)
  expect(await isKnown('another')).toBe(false)
  await bench.sandbox.stop()
})

test('a payment ends as soon as another installation has used its number', async () => {
  payCoins(ownAddress(0), 10)
  const { account, prepare, run, sign, sync, sandbox } = await open()
  const { transaction } = await prepare({ recipient: friend, amount: tez(1) })
  const { operation } = await sign(account, transaction)
  await run({ recipient: friend, amount: tez(2) })
  const synced = await sync(addPendingOperation(account, operation))
  expect(synced.pendingOperations).toEqual([])
  await sandbox.stop()
})

test('tokens of both kinds are received and sent, and the coin pays for it', async () => {
  payCoins(ownAddress(0), 100)
  const bench = await open()
  for (const token of tokens) {
    const find = () => bench.account.subAccounts?.find(one => one.token.id === token.id)
    const before = find()
    expect(before?.balance.toFixed()).toBe('250000000')
    const amount = new BigNumber(1_000_000)
    await bench.act({ subAccountId: before?.id ?? '', recipient: friend, amount })
    expect(find()?.balance.toFixed()).toBe('249000000')
    expect(find()?.operations[0]).toMatchObject({
      type: 'OUT',
      value: amount,
      recipients: [friend],
    })
  }

  // Who has tokens alone is no account, so that nothing can be tried. Only the coins are missing.
  await bench.act({ recipient: friend, useAllAmount: true })
  expect(bench.account.readiness).toMatchObject({ ready: false })
  const subAccountId = bench.account.subAccounts?.[0]?.id ?? ''
  const payment = { subAccountId, recipient: friend, amount: new BigNumber(1) }
  expect(await bench.findErrors(payment)).toEqual({ amount: 'NotEnoughParentBalanceForFees' })
  await bench.sandbox.stop()
})

test('an account of the second curve receives and empties itself', async () => {
  const own = ownAddress(0, 1)
  payCoins(own, 3)
  const bench = await open(({ freshAddress }) => freshAddress === own)
  expect(await bench.showAddress(bench.account)).toMatchObject({ address: own })
  const stranger = ownAddress(7)
  const { value, fee } = await bench.act({ recipient: stranger, useAllAmount: true })
  expect(value.toFixed()).toBe(tez(3).toFixed())
  expect(fee.gt(ACCOUNT_COST)).toBe(true)
  expect(bench.account.balance.isZero()).toBe(true)
  expect(chain.state().accounts.get(stranger)?.free).toBe(BigInt(value.minus(fee).toFixed()))

  // Delegated coins are free: nothing stays behind that would need a fee.
  payCoins(own, 3)
  await bench.wait()
  await bench.act({ mode: 'delegate', recipient: harbour })
  const everything = await bench.prepare({ recipient: stranger, useAllAmount: true })
  expect([everything.errors, everything.warnings]).toEqual([{}, {}])
  await bench.sandbox.stop()
})

test('operations of an embedded app are reviewed, completed and sent', async () => {
  const bench = await open(({ freshAddress }) => freshAddress === ownAddress(1))
  const { account, bridge } = bench
  const transaction = JSON.stringify([
    { kind: 'transaction', destination: friend, amount: '1500000' },
    // It makes a contract, for which the account pays.
    {
      ...{ kind: 'transaction', destination: factory, amount: '1000000' },
      parameters: { entrypoint: 'open', value: { prim: 'Unit' } },
    },
    { kind: 'delegation', delegate: harbour },
  ])
  expect(reviewRawTransaction({ account, transaction })).toMatchObject({
    kind: 'transaction, open, delegation',
    payments: [{ recipient: friend, amount: new BigNumber(1_500_000) }, { recipient: factory }],
    details: [
      ['open', expect.anything()],
      ['delegate', harbour],
    ],
  })
  const signed = await getSigned(bridge.signRawOperation({ account, deviceId: '', transaction }))
  const { hash } = await bridge.broadcast({ account, signedOperation: signed })
  await bench.wait()
  expect(bench.info().delegateAddress).toBe(harbour)

  // Anybody can look up what the block did.
  const operation = bench.account.operations.find(one => one.hash === hash)
  const { transactions } = await tezosApi.getBlock(
    createCoinApiContext('tezos'),
    operation?.blockHeight ?? 0,
  )
  const sender = account.freshAddress
  expect(transactions).toMatchObject([
    {
      ...{ hash, feesPayer: sender, fees: BigInt(operation?.fee.toFixed() ?? 0) },
      operations: [
        { type: 'other', operationType: 'REVEAL' },
        { type: 'transfer', address: sender, peer: friend, amount: -1_500_000n },
        { type: 'transfer', address: friend, amount: 1_500_000n },
        { address: sender, peer: factory },
        { address: factory, peer: sender },
        { address: factory, amount: -1_000_000n },
        { amount: 1_000_000n },
        { operationType: 'DELEGATE', peer: harbour },
      ],
    },
  ])
  await bench.sandbox.stop()
})

test('an account that once delegated by a contract tells where its coins are', async () => {
  const { account, sandbox } = await open(one => one.freshAddress === ownAddress(2))
  expect(account.operations[0]).toMatchObject({ type: 'OUT', fee: new BigNumber(ACCOUNT_COST) })
  expect(sumOperations(account)).toEqual(account.balance)
  await sandbox.stop()
})

test('a message is signed for the account; one that could move its money never is', async () => {
  const { account, sandbox } = await open()
  const sign = (message: string) =>
    firstValueFrom(
      withDevice('')(transport =>
        from(tezosSigner.messageSigner.signMessage(transport, account, { message })),
      ),
    )
  expect((await sign('0501000000026869')).signature).toMatch(/^[0-9a-f]{128}$/)
  for (const start of ['01', '02', '03', '11', '12', '13']) {
    await expect(sign(`${start}00`)).rejects.toMatchObject({ name: 'TezosMessageIsOperation' })
  }
  await expect(sign('abc')).rejects.toThrow('non-empty hex-encoded payload')
  await sandbox.stop()
})
