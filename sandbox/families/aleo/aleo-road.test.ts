import { lastValueFrom, toArray } from 'rxjs'
import { afterEach, expect, test, vi } from 'vitest'
import {
  type AleoAccount,
  createAleoResources,
  findPrivateBalance,
  getPrivateBalance,
  getTransparentBalance,
} from '#coins/aleo/account.ts'
import { readViewKey } from '#coins/aleo/bridge/read-view-key.ts'
import type { AleoTransaction } from '#coins/aleo/transaction.ts'
import { subAccountById } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import type { TokenAccount } from '#core/model/account.ts'
import { SYNC_TYPE_PRIVATE } from '#core/model/account-bridge.ts'
import type { CoinControl } from '#core/model/send-features.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { getSigned, openTestWallet, sumOperations } from '../../test-wallet.ts'
import { chain, dollar, friend, lie, scanner, validators } from '../aleo.ts'
import { BLOCK_TIME } from './chain.ts'
import type { Message } from './library.ts'

afterEach(() => {
  vi.unstubAllGlobals()
  configure({})
  lie.distort = message => message
})

const configure = (config: object) => KovaConfig.setAllOverrides({ config_currency_aleo: config })

const credits = (amount: number) => new BigNumber(amount).shiftedBy(6)

async function open() {
  holdClock()
  const wallet = await openTestWallet('aleo')
  const bench = followAccount<AleoTransaction, AleoAccount>(wallet, (await wallet.scan())[0])
  return Object.assign(bench, {
    /** The device gives the key, and the first search begins. */
    async openPrivateBalance(): Promise<void> {
      const viewKey = await readViewKey(bench.account, '')
      bench.account = { ...bench.account, aleoResources: createAleoResources(viewKey) }
      await bench.wait()
      expect(bench.account.aleoResources?.privateBalance).toBeNull()
      const synced = await bench.sync(bench.account, SYNC_TYPE_PRIVATE)
      bench.account = (await bench.restore(synced)) as AleoAccount
    },
    balances: () =>
      [getTransparentBalance(bench.account), getPrivateBalance(bench.account)].map(one =>
        one.shiftedBy(-6).toNumber(),
      ),
  })
}

test('coins go to the private balance, are paid from there, and come back', async () => {
  const bench = await open()
  const [before = 0] = bench.balances()
  await bench.openPrivateBalance()
  const own = bench.account.freshAddress
  expect(bench.balances()).toEqual([before, 0])

  // Whoever pays to the own address moves coins to the other balance.
  const { operations: shielded } = await bench.run({ recipient: own, amount: credits(20) })
  expect(shielded).toMatchObject([
    { type: 'IN', senders: [own], recipients: [own] },
    { type: 'OUT', senders: [own], recipients: [own] },
  ])
  await bench.send({ recipient: own, amount: credits(5) })
  vi.setSystemTime(Date.now() + 20_000)
  bench.account = await bench.sync(bench.account, SYNC_TYPE_PRIVATE)
  expect(bench.balances()).toEqual([before - 25, 25])

  const mode = 'transfer_private'
  const most = await bench.prepare({ mode, recipient: friend, useAllAmount: true })
  expect(most).toMatchObject({ amount: credits(25), errors: {}, warnings: {} })

  const sent = await bench.send({ mode, recipient: friend, amount: credits(4) })
  // What is on its way cannot be spent again.
  const all = await bench.prepare({ mode, recipient: friend, useAllAmount: true })
  expect(all.amount).toEqual(credits(20))
  await bench.wait()
  expect(bench.balances()).toEqual([before - 25, 21])
  const found = bench.account.operations.find(({ hash }) => hash === sent.hash)
  expect(found).toMatchObject({ type: 'OUT', value: credits(4), recipients: [friend] })

  // Nobody answers, and the chain's lists do not name private payments.
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    const answer = await fetch(address, init)
    if (/prove.authorization|memoryPool/.test(address)) throw new TypeError('fetch failed')
    return answer
  })
  await expect(bench.send({ mode, recipient: friend, amount: credits(1) })).rejects.toThrow()
  vi.unstubAllGlobals()
  expect(bench.account.pendingOperations).toHaveLength(1)
  await bench.wait()
  expect(bench.account.pendingOperations).toEqual([])
  expect(bench.balances()).toEqual([before - 25, 20])

  // The service has forgotten the key: the wallet tells it again, and waits until all is read anew.
  scanner.forget()
  scanner.read(40)
  const unread = await bench.send({ mode, recipient: friend, amount: credits(1) })
  await bench.wait()
  const waiting = bench.account
  bench.account = { ...waiting, pendingOperations: [{ ...unread, missingSince: Date.now() }] }
  const second = await bench.prepare({ mode, recipient: friend, amount: credits(1) })
  await expect(bench.sign(bench.account, second.transaction)).rejects.toMatchObject({
    name: 'PreviousTransactionPending',
  })
  bench.account = waiting
  expect(bench.account.pendingOperations).toHaveLength(1)
  expect(bench.balances()).toEqual([before - 25, 20])
  scanner.read(100)
  await bench.wait()
  expect(bench.account.pendingOperations).toEqual([])
  expect(bench.balances()).toEqual([before - 25, 19])
  await bench.run({ mode, recipient: own, amount: credits(6) })
  expect(bench.balances()).toEqual([before - 19, 13])

  // More is found between the review and the signature: what the user has seen is what is paid.
  const { transaction, ...reviewed } = await bench.prepare({
    mode,
    recipient: friend,
    useAllAmount: true,
  })
  await bench.run({ recipient: own, amount: credits(30) })
  const { account, bridge } = bench
  const signing = bridge.signOperation({ account, transaction, deviceId: '', reviewed })
  expect((await getSigned(signing)).operation.value).toEqual(reviewed.amount)
  await bench.sandbox.stop()
})

test('a private payment takes several records when one is not enough', async () => {
  const bench = await open()
  await bench.openPrivateBalance()
  const own = bench.account.freshAddress
  const empty = () => bench.run({ mode: 'transfer_private', recipient: own, useAllAmount: true })
  await empty()
  for (const amount of [5, 3, 1]) await bench.run({ recipient: own, amount: credits(amount) })
  const payment = { mode: 'transfer_private', recipient: friend, amount: credits(8.5) } as const

  // The service lets a part of it go elsewhere.
  lie.distort = message =>
    message.inputs.includes('500000u64')
      ? { ...message, inputs: message.inputs.map(input => (input === friend ? own : input)) }
      : message
  const { transaction } = await bench.prepare(payment)
  const signing = bench.sign(bench.account, transaction)
  await expect(signing).rejects.toMatchObject({ name: 'AleoForeignSignature' })
  lie.distort = message => message

  const { account, bridge } = bench
  const events = await lastValueFrom(
    bridge.signOperation({ account, transaction, deviceId: '' }).pipe(toArray()),
  )
  const steps = events.flatMap(event => (event.type === 'device-streaming' ? event.progress : []))
  expect(steps).toEqual([0.01, 0.25, 0.5, 0.75, 1])

  const { operation } = await bench.run(payment)
  expect(operation).toMatchObject({ type: 'OUT', value: credits(8.5), recipients: [friend] })
  expect(getPrivateBalance(bench.account)).toEqual(credits(0.5))
  await bench.run({ recipient: own, amount: credits(2) })
  await empty()
  expect(getPrivateBalance(bench.account)).toEqual(credits(0))
  await bench.sandbox.stop()
})

test('a token is paid in public and in private, and changes its side like coins', async () => {
  const bench = await open()
  const subAccountId = bench.account.subAccounts?.[0]?.id ?? ''
  const readToken = () => subAccountById(bench.account, subAccountId) as TokenAccount
  const balances = () => {
    const token = readToken()
    expect(sumOperations(token)).toEqual(token.balance)
    return [getTransparentBalance(token), findPrivateBalance(token)].map(one =>
      one ? one.shiftedBy(-6).toNumber() : null,
    )
  }
  const pay = async (patch: Partial<AleoTransaction>) => {
    const { hash } = await bench.send({ subAccountId, ...patch })
    expect(readToken().pendingOperations).toMatchObject([{ hash, type: 'OUT' }])
    await bench.wait()
    expect([bench.account, readToken()].flatMap(one => one.pendingOperations)).toEqual([])
  }
  expect(readToken().token).toEqual(dollar)
  const coins = bench.account.balance
  await pay({ recipient: friend, amount: credits(40) })
  expect(balances()).toEqual([600, null])
  await bench.openPrivateBalance()
  expect(balances()).toEqual([600, 0])

  const own = bench.account.freshAddress
  await pay({ recipient: own, amount: credits(100) })
  expect(balances()).toEqual([500, 100])
  // Embedded apps must not know the rest.
  expect(bench.bridge.getWalletApiTokenBalance?.(readToken())).toEqual(credits(500))
  const [back, out] = readToken().operations
  expect(back).toMatchObject({ type: 'IN', senders: [own], recipients: [own] })
  expect(out).toMatchObject({ type: 'OUT', senders: [own], recipients: [own] })

  const mode = 'transfer_private'
  const secret = await bench.send({ mode, subAccountId, recipient: friend, amount: credits(30) })
  // What is on its way cannot be spent again.
  const twice = { mode, subAccountId, recipient: friend, amount: credits(1) } as const
  expect(await bench.findErrors(twice)).toEqual({ amount: 'NotEnoughBalance' })
  await bench.wait()
  expect(balances()).toEqual([500, 70])
  expect(bench.account.pendingOperations).toEqual([])
  const framed = bench.account.operations.find(({ hash }) => hash === secret.hash)
  const [paid] = framed?.subOperations ?? []
  expect(paid).toMatchObject({ type: 'OUT', value: credits(30), recipients: [friend] })

  await pay({ mode, recipient: own, useAllAmount: true })
  expect(balances()).toEqual([570, 0])
  expect(getTransparentBalance(bench.account)).toEqual(coins)
  await bench.sandbox.stop()
})

test('tokens that are switched on later bring their past, also one that nobody sees', async () => {
  const bench = await open()
  configure({ enableTokens: false })
  await bench.openPrivateBalance()
  expect(bench.account.subAccounts).toBeUndefined()
  configure({})
  await bench.wait()
  const [token] = bench.account.subAccounts ?? []
  expect(token).toMatchObject({ token: dollar, balance: sumOperations(token as TokenAccount) })

  const { id: subAccountId = '' } = token ?? {}
  const own = bench.account.freshAddress
  const { hash } = await bench.send({ subAccountId, recipient: own, amount: credits(7) })
  await bench.wait()
  const { fetch } = globalThis
  // As if somebody else had paid it in private.
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    if (address.includes(`${dollar.contractAddress}/mapping`)) return Response.json(null)
    const answer = await fetch(address, init)
    if (!address.includes('/transactions/address/')) return answer
    const { transactions, ...rest } = await answer.json()
    const isShown = (one: { program_id: string }) => one.program_id !== dollar.contractAddress
    return Response.json({ ...rest, transactions: transactions.filter(isShown) })
  })
  vi.setSystemTime(Date.now() + 20_000)
  const [found] = await bench.scan()
  bench.account = found as AleoAccount
  expect(bench.account.subAccounts).toEqual([])
  await bench.openPrivateBalance()
  await bench.wait()
  expect(bench.account.subAccounts).toMatchObject([{ id: subAccountId, balance: credits(7) }])
  const frame = bench.account.operations.find(one => one.hash === hash)
  expect(frame).toMatchObject({ type: 'NONE', subOperations: [{ type: 'IN', value: credits(7) }] })
  await bench.sandbox.stop()
})

test.each<[string, boolean, (message: Message) => Partial<Message>]>([
  ['more coins', false, ({ inputs: [to = ''] }) => ({ inputs: [to, '2000000u64'] })],
  ['more of a token', true, ({ inputs: [to = ''] }) => ({ inputs: [to, '2000000u128'] })],
  [
    'coins in place of a token',
    true,
    ({ inputs: [to = ''] }) => ({ program: 'credits.aleo', inputs: [to, '1000000u64'] }),
  ],
])('a service that puts together a payment of %s is found out', async (_, isToken, change) => {
  const bench = await open()
  lie.distort = message => ({ ...message, ...change(message) })
  const subAccountId = (isToken && bench.account.subAccounts?.[0]?.id) || null
  const payment = { subAccountId, recipient: friend, amount: credits(1) }
  const { transaction } = await bench.prepare(payment)
  const signing = bench.sign(bench.account, transaction)
  await expect(signing).rejects.toMatchObject({
    name: 'AleoForeignSignature',
    mayBeSent: true,
  })
  await bench.sandbox.stop()
})

test('where the user picks the private coins, a payment takes no others', async () => {
  const bench = await open()
  configure({ recordPickingStrategy: 'manual' })
  await bench.openPrivateBalance()
  const recipient = bench.account.freshAddress
  for (const amount of [2, 3]) await bench.run({ recipient, amount: credits(amount) })
  const control = sendFeatures.getCoinControl(bench.currency) as CoinControl
  const payment = { mode: 'transfer_private', recipient: friend, amount: credits(1) } as const
  const { transaction, ...status } = await bench.prepare(payment)
  const { account } = bench
  const coins = control.listCoins({ account, transaction, status })
  const [used] = coins.filter(({ isUsed }) => isUsed)
  expect(used?.value).toEqual(credits(2))
  const excludedRecords = coins.map(({ id }) => id)
  expect(await bench.findErrors({ ...payment, excludedRecords })).toEqual({
    amount: 'NotEnoughBalance',
  })

  const patch = control.buildTogglePatch(transaction, used?.id ?? '')
  const sent = await bench.send({ ...payment, ...patch })
  expect(sent.extra.spentRecords).toHaveLength(1)
  expect(sent.extra.spentRecords).not.toContain(used?.id)
  await bench.sandbox.stop()
})

test('where nobody else pays the fee, it comes from the balance that pays', async () => {
  const bench = await open()
  await bench.openPrivateBalance()
  const own = bench.account.freshAddress
  await bench.run({ recipient: own, amount: credits(3) })
  configure({ isFeeSponsored: false })
  const [before = 0, hidden = 0] = bench.balances()

  const { operation: paid } = await bench.run({ recipient: friend, amount: credits(1) })
  expect(paid).toMatchObject({ type: 'OUT', value: credits(1.03406), fee: credits(0.03406) })
  await bench.run({ mode: 'transfer_private', recipient: friend, amount: credits(1) })
  const [left = 0, leftHidden = 0] = bench.balances()
  const { warnings } = await bench.prepare({ recipient: friend, useAllAmount: true })
  expect(warnings.amount?.name).toBe('CoinsNeededForFees')
  expect(left).toBeCloseTo(before - 1.03406)
  expect(leftHidden).toBeCloseTo(hidden - 1.002308)

  // Tokens pay theirs in coins.
  const subAccountId = bench.account.subAccounts?.[0]?.id ?? ''
  await bench.run({ subAccountId, recipient: own, amount: credits(1) })
  await bench.run({
    mode: 'transfer_private',
    subAccountId,
    recipient: friend,
    amount: credits(1),
  })
  const [last = 0, lastHidden = 0] = bench.balances()
  expect(last).toBeCloseTo(left - 0.017972)
  expect(lastHidden).toBeCloseTo(leftHidden - 0.002308)
  await bench.sandbox.stop()
})

test('a stake is bonded, taken back and claimed, and never counted twice', async () => {
  const bench = await open()
  const { balance } = bench.account
  const [validator, closed] = validators.map(({ address }) => address)
  const mode = 'bond_public'
  const bond = { mode, recipient: validator ?? '' } as const

  const tooLittle = await bench.prepare({ ...bond, amount: credits(9999) })
  expect(tooLittle.errors.amount?.name).toBe('AleoBondAmountTooLow')
  const refused = await bench.prepare({ mode, recipient: closed ?? '', amount: credits(10_000) })
  expect(refused.errors.recipient?.name).toBe('AleoClosedValidator')

  const { operation: bonded } = await bench.run({ ...bond, amount: credits(12_000) })
  expect(bonded).toMatchObject({
    type: 'BOND',
    extra: { validator, stakedAmount: credits(12_000).toFixed() },
  })
  expect(bench.account.balance).toEqual(balance)
  expect(bench.account.spendableBalance).toEqual(balance.minus(credits(12_000)))
  const readStatus = () => bench.account.stakingResources?.delegations[0]?.status
  expect(readStatus()).toBe('bonded')
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) =>
    address.includes('/committee/') ? new Response(null, { status: 404 }) : fetch(address, init),
  )
  await bench.wait(61_000)
  expect(readStatus()).toBe('bonded')
  vi.unstubAllGlobals()
  const [left] = validators.splice(0, 1)
  await bench.wait(61_000)
  expect(readStatus()).toBe('inactive')
  validators.unshift(...(left ? [left] : []))

  // As if it had been made elsewhere.
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) =>
    address.includes('/mapping/withdraw/') ? Response.json(friend) : fetch(address, init),
  )
  await bench.wait()
  const [foreign] = bench.account.stakingResources?.delegations ?? []
  expect(foreign?.withdrawalAddress).toBe(friend)
  for (const mode of ['bond_public', 'unbond_public', 'claim_unbond_public'] as const) {
    const { errors } = await bench.prepare({ mode, recipient: validator ?? '', amount: credits(5) })
    expect(errors.recipient?.name).toBe('AleoForeignWithdrawal')
  }
  vi.unstubAllGlobals()
  await bench.wait()

  await bench.send({ mode: 'unbond_public', amount: credits(500) })
  const second = await bench.prepare({ mode: 'unbond_public', amount: credits(500) })
  expect(second.errors.amount?.name).toBe('PreviousTransactionPending')
  const signing = bench.sign(bench.account, second.transaction)
  await expect(signing).rejects.toMatchObject({ name: 'PreviousTransactionPending' })
  await bench.wait()
  // Less than 10,000 credits cannot stay.
  const rest = await bench.prepare({ mode: 'unbond_public', amount: credits(2000) })
  expect(rest.amount).toEqual(credits(11_500))
  expect(Object.values(rest.warnings).map(({ name }) => name)).toEqual([
    'AleoUnbondingStartsAnew',
    'AleoWholeStakeUnbonds',
  ])
  const { operation: unbonded } = await bench.run({ mode: 'unbond_public', amount: credits(2000) })
  expect(unbonded?.extra.stakedAmount).toBe(credits(11_500).toFixed())

  const claim = { mode: 'claim_unbond_public' } as const
  expect((await bench.prepare(claim)).errors.amount?.name).toBe('AleoNoClaimableUnbondedFunds')
  await bench.wait(360 * BLOCK_TIME)
  await bench.run(claim)
  expect(bench.account.spendableBalance).toEqual(balance)
  await bench.sandbox.stop()
})

test.each([
  ['staked', { mode: 'bond_public', recipient: validators[0]?.address ?? '' }],
  ['taken back', { mode: 'unbond_public' }],
] as const)('what is %s while the account is read counts once', async (_, patch) => {
  const bench = await open()
  const { balance } = bench.account
  const { transaction } = await bench.prepare({ ...patch, amount: credits(11_000) })
  const signedOperation = await bench.sign(bench.account, transaction)
  const { fetch } = globalThis
  let sending: Promise<unknown> | undefined
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) => {
    if (address.includes('/mapping/bonded/')) {
      sending ??= bench.bridge
        .broadcast({ account: bench.account, signedOperation })
        .then(() => chain.close())
      await sending
    }
    return fetch(address, init)
  })
  vi.setSystemTime(Date.now() + 20_000)
  const synced = await bench.sync(bench.account)
  vi.unstubAllGlobals()
  expect(synced.balance).toEqual(balance)
  await bench.wait()
  await bench.sandbox.stop()
})

test('without the service that puts payments together, nothing is offered that must fail', async () => {
  const bench = await open()
  configure({ apiUrls: { sdk: '' } })
  expect(sendFeatures.canSend(bench.currency)).toBe(false)
  const { errors } = await bench.prepare({ recipient: friend, amount: credits(1) })
  expect(errors.recipient?.name).toBe('AleoServiceMissing')
  await bench.wait()
  expect(bench.account.balance.gt(0)).toBe(true)
  await bench.sandbox.stop()
})
