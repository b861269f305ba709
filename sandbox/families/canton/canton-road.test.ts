import { afterEach, expect, test, vi } from 'vitest'
import { getCantonResources, isJoiningCoins } from '#coins/canton/account.ts'
import { isPartyOfKey } from '#coins/canton/address.ts'
import type { CantonTransaction } from '#coins/canton/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { openTestWallet, sumOperations } from '../../test-wallet.ts'
import { friend, ledger, lies, offers, owner, shop } from '../canton.ts'
import { publicKeyAt } from './canton-app.ts'
import { AMULET, COIN } from './ledger.ts'

afterEach(() => {
  lies.next = undefined
  KovaConfig.setAllOverrides({})
})

const coins = (amount: number) => new BigNumber(amount).shiftedBy(38)
const [accepted = '', refused = ''] = offers

async function open(index = 0) {
  holdClock()
  const wallet = await openTestWallet('canton_network')
  const bench = followAccount<CantonTransaction>(wallet, (await wallet.scan())[index])
  return Object.assign(bench, {
    signAnyway: async (patch: Partial<CantonTransaction>) =>
      bench.sign(bench.account, (await bench.prepare(patch)).transaction),
    /** Gives what the history makes of it. An offer that is refused leaves nothing there. */
    async act(patch: Partial<CantonTransaction>) {
      const { hash } = await bench.send(patch)
      await bench.wait()
      expect(bench.account.pendingOperations).toEqual([])
      return bench.account.operations.find(one => one.hash === hash)?.type
    },
    funds: () =>
      [bench.account.balance, bench.account.spendableBalance].map(one =>
        one.shiftedBy(-38).toNumber(),
      ),
  })
}

test('a new account gets its party, and only one of its own key', async () => {
  const wallet = await open(1)
  const { id } = wallet.account
  expect(getCantonResources(wallet.account)).toMatchObject({ isOnboarded: false })
  const early = await wallet.prepare({ recipient: shop, amount: coins(1) })
  expect(early.errors).toMatchObject({ topologyChange: { name: 'TopologyChangeError' } })

  for (const lie of ['party', 'host'] as const) {
    lies.next = lie
    const untrue = { name: 'UntrueChainData' }
    await expect(wallet.signAnyway({ mode: 'onboard' }), lie).rejects.toMatchObject(untrue)
  }
  expect(await wallet.act({ mode: 'onboard' })).toBe('CREATE')
  const { freshAddress } = wallet.account
  expect(freshAddress).toMatch(/^harbour-/)
  expect(isPartyOfKey(freshAddress, publicKeyAt(1))).toBe(true)
  expect(wallet.account.id).toBe(id)
  expect(getCantonResources(wallet.account)).toMatchObject({ isOnboarded: true })
  expect(await wallet.showAddress(wallet.account)).toMatchObject({ address: freshAddress })
})

test('an account that the network has lost is opened again, and can pay at once', async () => {
  const wallet = await open()
  const { freshAddress } = wallet.account
  ledger.open(owner, { isOnboarded: false })
  ledger.close()
  await wallet.wait()
  const payment = { recipient: shop, amount: coins(1) }
  expect(await wallet.findErrors(payment)).toEqual({ topologyChange: 'TopologyChangeError' })
  await wallet.send({ mode: 'onboard' })
  await wallet.wait(5000)
  expect(await wallet.findErrors(payment)).toEqual({})
  expect(wallet.account.freshAddress).toBe(freshAddress)
})

test('a token that bears the name of the coin is not taken for it', async () => {
  const wallet = await open()
  const [before] = wallet.funds()
  ledger.mint(shop, owner, 1000n * COIN, { ...AMULET, admin: shop })
  await wallet.wait()
  expect(wallet.funds()[0]).toBe(before)
})

test('what must stay in the account stays, also when everything is sent', async () => {
  const wallet = await open()
  const everything = { recipient: shop, useAllAmount: true }
  KovaConfig.setAllOverrides({
    config_currency_canton_network: { minReserve: String(5n * COIN) },
  })
  const { amount, estimatedFees, errors } = await wallet.prepare(everything)
  expect(errors).toEqual({})
  expect(wallet.account.spendableBalance.minus(amount).minus(estimatedFees)).toEqual(coins(5))
})

test('what is offered to the user is accepted or refused', async () => {
  const wallet = await open()
  const [before = 0] = wallet.funds()
  expect(getCantonResources(wallet.account)?.pendingTransferProposals).toMatchObject([
    { contractId: accepted, sender: friend, receiver: owner, amount: String(40n * COIN) },
    { contractId: refused },
  ])
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) =>
    address.endsWith('/offers') ? new Response('', { status: 400 }) : fetch(address, init),
  )
  await wallet.wait()
  vi.unstubAllGlobals()
  expect(getCantonResources(wallet.account)?.pendingTransferProposals).toHaveLength(2)

  lies.next = 'offer'
  const other = wallet.signAnyway({ mode: 'accept', withdrawId: accepted })
  await expect(other).rejects.toMatchObject({ name: 'UntrueChainData' })

  const { operation } = await wallet.signAnyway({ mode: 'accept', withdrawId: accepted })
  expect(isJoiningCoins({ ...wallet.account, pendingOperations: [operation] })).toBe(false)
  expect(await wallet.act({ mode: 'accept', withdrawId: accepted })).toBe('IN')
  expect(wallet.funds()).toEqual([before + 40, before + 40])
  await wallet.act({ mode: 'reject', withdrawId: refused })
  expect(wallet.funds()).toEqual([before + 40, before + 40])
  expect(getCantonResources(wallet.account)?.pendingTransferProposals).toEqual([])

  const gone = await wallet.prepare({ mode: 'accept', withdrawId: accepted })
  expect(gone.errors).toMatchObject({ transaction: { name: 'TransferOfferGoneError' } })
})

test('a payment is only locked until its recipient accepts it, and can be taken back', async () => {
  const wallet = await open()
  const [before = 0] = wallet.funds()
  const payment = { recipient: friend, amount: coins(20), expireInSeconds: 3 * 3600 }
  expect(await wallet.act(payment)).toBe('LOCK')
  expect(wallet.funds()).toEqual([before - 0.25, before - 20.25])
  const [offer] = getCantonResources(wallet.account)?.pendingTransferProposals ?? []
  const { contractId = '' } = offer ?? {}

  vi.setSystemTime(Date.now() + 4 * 3_600_000)
  await wallet.wait()
  expect(await wallet.act({ mode: 'withdraw', withdrawId: contractId })).toBe('UNLOCK')
  expect(wallet.funds()).toEqual([before - 0.25, before - 0.25])

  expect(await wallet.act(payment)).toBe('LOCK')
  const [next] = getCantonResources(wallet.account)?.pendingTransferProposals ?? []
  ledger.answer('aa', friend, 'TransferInstruction_Accept', next?.contractId ?? '')
  await wallet.wait()
  expect(wallet.funds()).toEqual([before - 20.5, before - 20.5])
})

test('many coins become one, by a payment of everything to oneself', async () => {
  for (let count = 0; count < 30; count++) ledger.mint(shop, owner, COIN)
  ledger.close()
  const wallet = await open()
  const count = () => getCantonResources(wallet.account)?.instrumentUtxoCounts.Amulet
  expect(count()).toBeGreaterThan(24)
  const { warnings } = await wallet.prepare({ recipient: shop, amount: coins(5) })
  expect(warnings).toMatchObject({ tooManyUtxos: { name: 'TooManyUtxosCritical' } })

  const [before = 0] = wallet.funds()
  const everything = { recipient: owner, useAllAmount: true }
  const { operation } = await wallet.signAnyway(everything)
  expect(isJoiningCoins({ ...wallet.account, pendingOperations: [operation] })).toBe(true)
  expect(await wallet.act(everything)).toBe('FEES')
  expect(wallet.funds()[0]).toBeCloseTo(before - 0.25, 9)
  expect(count()).toBeLessThan(3)
})

test('a token is paid, and the fee in coins', async () => {
  const wallet = await open()
  const [token] = wallet.account.subAccounts ?? []
  const [before = 0] = wallet.funds()
  const payment = { subAccountId: token?.id ?? '', amount: coins(30) }
  expect(await wallet.act({ ...payment, recipient: shop })).toBe('FEES')
  expect(await wallet.act({ ...payment, recipient: friend })).toBe('FEES')
  expect(wallet.funds()[0]).toBeCloseTo(before - 0.5, 9)
  const [left] = wallet.account.subAccounts ?? []
  expect(left).toMatchObject({ balance: coins(170), spendableBalance: coins(140) })
  expect(left && sumOperations(left)).toEqual(coins(170))
  expect(left?.operations.map(({ type }) => type)).toEqual(['LOCK', 'OUT', 'IN'])
})

test('nothing is signed that the gateway has changed', async () => {
  const wallet = await open()
  const payment = { recipient: shop, amount: coins(3), memo: 'Invoice' }
  for (const lie of ['recipient', 'amount', 'package'] as const) {
    lies.next = lie
    await expect(wallet.signAnyway(payment), lie).rejects.toMatchObject({ name: 'UntrueChainData' })
    expect(lies.next).toBeUndefined()
  }
  expect(await wallet.act(payment)).toBe('OUT')
})

test('who has a slow clock can pay', async () => {
  const wallet = await open()
  const { fetch } = globalThis
  const now = Date.now()
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    vi.setSystemTime(now + 3_600_000) // where the gateway is
    return fetch(...request).finally(() => vi.setSystemTime(now))
  })
  await wallet.signAnyway({ recipient: shop, amount: coins(3) })
  vi.unstubAllGlobals()
})
