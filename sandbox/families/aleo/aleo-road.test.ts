import { afterEach, expect, test, vi } from 'vitest'
import {
  type AleoAccount,
  createAleoResources,
  getPrivateBalance,
  getTransparentBalance,
} from '#coins/aleo/account.ts'
import { readViewKey } from '#coins/aleo/bridge/read-view-key.ts'
import { getAleoConfig } from '#coins/aleo/config.ts'
import type { AleoTransaction } from '#coins/aleo/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { SYNC_TYPE_PRIVATE } from '#core/model/account-bridge.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { openTestWallet } from '../../test-wallet.ts'
import { friend, lie, scanner, validators } from '../aleo.ts'
import { BLOCK_TIME } from './chain.ts'

afterEach(() => {
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  lie.distort = message => message
})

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
  const tooMuch = await bench.prepare({ mode, recipient: friend, amount: credits(21) })
  expect(tooMuch.errors.amount?.name).toBe('AleoAmountTooLargeForTransaction')
  const most = await bench.prepare({ mode, recipient: friend, useAllAmount: true })
  expect(most.amount).toEqual(credits(20))
  expect(most.warnings.amount?.name).toBe('AleoAmountTooLargeForTransaction')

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

  // The service has forgotten the key: the wallet tells it again.
  scanner.forget()
  await bench.run({ mode, recipient: own, amount: credits(6) })
  expect(bench.balances()).toEqual([before - 19, 14])
  await bench.sandbox.stop()
})

test('what the service makes of a payment must be what the user wants', async () => {
  const bench = await open()
  lie.distort = message => ({
    ...message,
    inputs: message.inputs.map(input => (input === '1000000u64' ? '2000000u64' : input)),
  })
  const { transaction } = await bench.prepare({ recipient: friend, amount: credits(1) })
  const signing = bench.sign(bench.account, transaction)
  await expect(signing).rejects.toMatchObject({ name: 'AleoForeignSignature' })
  await bench.sandbox.stop()
})

test('where nobody else pays the fee, it comes from the balance that pays', async () => {
  const bench = await open()
  await bench.openPrivateBalance()
  const own = bench.account.freshAddress
  await bench.run({ recipient: own, amount: credits(3) })
  const config = getAleoConfig('aleo')
  vi.spyOn(KovaConfig, 'getValueByKey').mockReturnValue({ ...config, isFeeSponsored: false })
  const [before = 0, hidden = 0] = bench.balances()

  const { operation: paid } = await bench.run({ recipient: friend, amount: credits(1) })
  expect(paid).toMatchObject({ type: 'OUT', value: credits(1.03406), fee: credits(0.03406) })
  await bench.run({ mode: 'transfer_private', recipient: friend, amount: credits(1) })
  const [left = 0, leftHidden = 0] = bench.balances()
  expect(left).toBeCloseTo(before - 1.03406)
  expect(leftHidden).toBeCloseTo(hidden - 1.002308)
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
  const [left] = validators.splice(0, 1)
  await bench.wait(61_000)
  expect(readStatus()).toBe('inactive')
  validators.unshift(...(left ? [left] : []))

  await bench.run({ mode: 'unbond_public', amount: credits(500) })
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

test('without the service that puts payments together, nothing is offered that must fail', async () => {
  const bench = await open()
  const { apiUrls, ...config } = getAleoConfig('aleo')
  vi.spyOn(KovaConfig, 'getValueByKey').mockReturnValue({
    ...config,
    apiUrls: { ...apiUrls, sdk: '' },
  })
  expect(sendFeatures.canSend(bench.currency)).toBe(false)
  const { errors } = await bench.prepare({ recipient: friend, amount: credits(1) })
  expect(errors.recipient?.name).toBe('AleoServiceMissing')
  await bench.wait()
  expect(bench.account.balance.gt(0)).toBe(true)
  await bench.sandbox.stop()
})
