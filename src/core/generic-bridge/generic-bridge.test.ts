import { Transaction } from 'ethers'
import { firstValueFrom, lastValueFrom, toArray } from 'rxjs'
import { beforeEach, expect, test, vi } from 'vitest'
import { makeTestAccount, testToken } from '#core/accounts/account-fixtures.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import { type GenericBridges, genericCoinBridge } from './generic-bridge.ts'
import { readBalances } from './reading/chain-balances.ts'
import { createToyFamily, TOKEN_CONTRACT, ToyNode } from './testing/toy-evm-family.ts'
import { intentFromTransaction } from './transaction-intent.ts'

const currency = getCryptoCurrencyById('ethereum')
/** The first two accounts of the seed that Ethereum's development tools share. */
const FIRST = '0xf39Fd6e51aad88F6F4ce6aB8827279cffFb92266'
const FRIEND = '0x70997970C51812dc3A010C7d01b50e0d17dc79C8'
const syncConfig = { paginationConfig: {} }
const deviceId = 'device'

/** One for all tests: the family's code is loaded only once. */
const node = new ToyNode()
let confirm: () => Promise<void>
let bridges: GenericBridges

beforeEach(async () => {
  Object.assign(node, new ToyNode())
  node.coins.set(FIRST, 10_000_000n)
  node.tokens.set(FIRST, 700n)
  confirm = async () => {}
  readBalances.reset()
  setCryptoAssetsStore({
    findTokenById: async () => testToken,
    findTokenByAddressInCurrency: async () => testToken,
    getTokensSyncHash: async () => 'tokens',
  })
  const hooks = {
    getTokenFromAsset: async () => testToken,
    getAssetFromToken: () => ({ type: 'erc20', assetReference: TOKEN_CONTRACT }),
  }
  const staker = { family: 'staker', currencyIds: ['polygon'] }
  const modes = {
    bond: ['BOND', 'spent'],
    unbond: ['UNBOND', 'kept'],
    associate: ['ASSOCIATE_TOKEN', 'none'],
  } as const
  registerCoinModules([
    createToyFamily(node, () => confirm(), hooks),
    createToyFamily(node, () => confirm(), { ...hooks, modes }, staker),
  ])
  bridges = await genericCoinBridge('evm')
})

test('an account is found, receives, sends coins and tokens, and ends as the chain has it', async () => {
  const scan = bridges.currencyBridge.scanAccounts({ currency, deviceId, syncConfig })
  const found = (await lastValueFrom(scan.pipe(toArray()))).map(({ account }) => account)
  expect(
    found.map(account => [account.freshAddress, account.freshAddressPath, account.used]),
  ).toEqual([
    [FIRST, "44'/60'/0'/0/0", true],
    ['0x8C8d35429F74ec245F8Ef2f4Fd1e551cFF97d650', "44'/60'/1'/0/0", false],
  ])
  let account = found[0] as Account

  const receive = bridges.accountBridge.receive(account, { deviceId, verify: true })
  expect(await firstValueFrom(receive)).toMatchObject({ address: FIRST })
  const stranger = { ...account, freshAddress: FRIEND }
  const wrong = bridges.accountBridge.receive(stranger, { deviceId, verify: true })
  await expect(firstValueFrom(wrong)).rejects.toMatchObject({ name: 'WrongDeviceForAccount' })
  // It could pay all the same, from the account that it has at this path.
  const { freshAddressPath } = found[1] as Account
  await expect(
    send({ ...account, freshAddressPath }, { amount: new BigNumber(1) }),
  ).rejects.toMatchObject({ name: 'WrongDeviceForAccount' })

  // Two in one block: the node does not know the first when the second is signed.
  const subAccountId = account.subAccounts?.[0]?.id
  account = await send(account, { amount: new BigNumber(1000) })
  account = await send(account, { subAccountId, useAllAmount: true })
  expect(account.pendingOperations.map(({ type, value }) => [type, value.toFixed()])).toEqual([
    ['FEES', '500000'],
    ['OUT', '211000'],
  ])
  node.mine()
  account = await sync(account)
  expect(node.tokens).toEqual(
    new Map([
      [FIRST, 0n],
      [FRIEND, 700n],
    ]),
  )
  expect(account.subAccounts?.[0]).toMatchObject({ pendingOperations: [], operationsCount: 1 })
  expect(account.pendingOperations).toEqual([])
  expect(account.operations.map(({ type, value }) => [type, value.toFixed()]).sort()).toEqual([
    ['FEES', '500000'],
    ['OUT', '211000'],
  ])

  const everything = await bridges.accountBridge.estimateMaxSpendable({ account })
  expect(everything.toFixed()).toBe(String(10_000_000 - 500_000 - 2 * 210_000 - 1000))
  account = await send(account, { useAllAmount: true })
  node.mine()
  account = await sync(account)
  expect(account.balance.toFixed()).toBe('0')
  expect(node.coins.get(FIRST)).toBe(0n)
  expect(node.coins.get(FRIEND)).toBe(10_000_000n - 500_000n - 2n * 210_000n)
})

test('a payment of more than half the balance is sped up and then called off', async () => {
  const scan = bridges.currencyBridge.scanAccounts({ currency, deviceId, syncConfig })
  let { account } = await firstValueFrom(scan)
  const amount = new BigNumber(6_000_000)
  account = await send(account, { amount })
  account = await send(account, { amount, nonce: 0 })

  const nothing = { amount: new BigNumber(0), recipient: FIRST }
  const { getTransactionStatus } = bridges.accountBridge
  const { errors } = await getTransactionStatus(account, await prepare(account, nothing))
  expect(Object.keys(errors).sort()).toEqual(['amount', 'recipient'])
  account = await send(account, { ...nothing, nonce: 0 })
  expect(account.pendingOperations).toHaveLength(1)
  node.mine()
  expect((await sync(account)).balance.toFixed()).toBe(String(10_000_000 - 210_000))
})

test('everything is what the user has seen, also when more has come in', async () => {
  const scan = bridges.currencyBridge.scanAccounts({ currency, deviceId, syncConfig })
  let { account } = await firstValueFrom(scan)
  const transaction = await prepare(account, { useAllAmount: true })
  const reviewed = await bridges.accountBridge.getTransactionStatus(account, transaction)
  const signAfter = async (coins: bigint) => {
    node.coins.set(FIRST, coins)
    account = await sync(account)
    const signing = { account, transaction, deviceId, reviewed }
    const last = await lastValueFrom(bridges.accountBridge.signOperation(signing))
    return last.type === 'signed' && Transaction.from(last.signedOperation.signature).value
  }
  expect(await signAfter(12_000_000n)).toBe(BigInt(reviewed.amount.toFixed()))
  await expect(signAfter(9_000_000n)).rejects.toThrow('ReviewedPaymentChanged')
})

test('what a mode says of its amount decides what it costs, and what can be sent meanwhile', async () => {
  bridges = await genericCoinBridge('staker')
  const polygon = getCryptoCurrencyById('polygon')
  const scan = bridges.currencyBridge.scanAccounts({ currency: polygon, deviceId, syncConfig })
  let { account } = await firstValueFrom(scan)
  const check = async (patch: Partial<GenericTransaction>) => {
    const transaction = await prepare(account, { recipient: '', ...patch })
    const status = await bridges.accountBridge.getTransactionStatus(account, transaction)
    return [
      status.amount.toNumber(),
      status.totalSpent.toNumber(),
      ...Object.values({ ...status.errors, ...status.warnings }).map(({ name }) => name),
    ]
  }
  const act = async (patch: Partial<GenericTransaction>) => {
    account = await send(account, { recipient: '', ...patch })
  }
  const settle = async () => {
    node.mine()
    account = await sync(account)
    const history = account.operations.map(getSignedAmount)
    expect(BigNumber.sum(0, ...history).plus(10_000_000)).toEqual(account.balance)
  }

  // Three fees stay for taking it back; who types the whole amount is warned.
  const most = 10_000_000 - 4 * 210_000
  expect(await check({ mode: 'bond', useAllAmount: true })).toEqual([most, most + 210_000])
  const whole = 10_000_000 - 210_000
  expect(await check({ mode: 'bond', amount: new BigNumber(whole) })).toEqual([
    whole,
    10_000_000,
    'NothingLeftForFees',
  ])

  const amount = new BigNumber(6_000_000)
  await act({ mode: 'bond', amount })
  expect(account.pendingOperations).toMatchObject([{ type: 'BOND' }])
  expect(await check({ recipient: FRIEND, amount })).toContain('NotEnoughBalance')
  expect(await check({ mode: 'unbond', amount })).toContain('PreviousTransactionPending')
  await settle()
  expect(await check({ recipient: FRIEND, amount })).toContain('NotEnoughBalance')

  const stake = 6_000_000
  expect(await check({ mode: 'unbond', useAllAmount: true })).toEqual([stake, 210_000])
  expect(await check({ mode: 'unbond', amount: amount.plus(1) })).toContain('NotEnoughBalance')
  await act({ mode: 'unbond', useAllAmount: true })
  expect(account.pendingOperations).toMatchObject([
    { type: 'UNBOND', value: new BigNumber(210_000) },
  ])
  // The stake is that of the last sync.
  const again = await check({ mode: 'unbond', useAllAmount: true })
  expect(again).toEqual([0, 0, 'PreviousTransactionPending'])
  await settle()
  expect(account.spendableBalance).toEqual(account.balance)

  expect(await check({ mode: 'associate' })).toEqual([0, 210_000])
  await act({ mode: 'associate' })
  await settle()

  const subAccountId = account.subAccounts?.[0]?.id
  const five = { recipient: FRIEND, subAccountId, amount: new BigNumber(5) }
  expect(await check(five)).toEqual([5, 5])
  await expect(prepare(account, { mode: 'gamble' })).rejects.toThrow('gamble')
})

test('a staking intent says what is to be done with which stake', async () => {
  const stake = { valId: '5', withdrawId: '3' }
  const transaction = { family: 'evm', amount: new BigNumber(1), recipient: '', ...stake }
  expect(
    await intentFromTransaction(makeTestAccount(FIRST), { ...transaction, mode: 'undelegate' }),
  ).toMatchObject({ intentType: 'staking', type: 'unstake', mode: 'undelegate', ...stake })
})

test('unsubscribing from a signature lets the device go and signs nothing', async () => {
  const scan = bridges.currencyBridge.scanAccounts({ currency, deviceId, syncConfig })
  const { account } = await firstValueFrom(scan)
  const asked = vi.fn()
  confirm = () => new Promise(asked)
  const transaction = await prepare(account, { amount: new BigNumber(1) })
  const events: string[] = []
  const signing = bridges.accountBridge
    .signOperation({ account, transaction, deviceId })
    .subscribe(({ type }) => events.push(type))
  await vi.waitFor(() => expect(asked).toHaveBeenCalled())
  signing.unsubscribe()
  asked.mock.calls[0]?.[0]()
  await new Promise(resolve => setTimeout(resolve, 10))
  expect(events).toEqual(['device-signature-requested'])
})

async function send(account: Account, patch: Partial<GenericTransaction>): Promise<Account> {
  const { accountBridge } = bridges
  const transaction = await prepare(account, patch)
  expect((await accountBridge.getTransactionStatus(account, transaction)).errors).toEqual({})
  const signing = accountBridge.signOperation({ account, transaction, deviceId })
  const last = await lastValueFrom(signing)
  if (last.type !== 'signed') throw new Error('The transaction was not signed')
  const { signedOperation } = last
  const operation = await accountBridge.broadcast({ account, signedOperation })
  return addPendingOperation(account, operation)
}

function prepare(account: Account, patch: Partial<GenericTransaction>) {
  const { createTransaction, updateTransaction, prepareTransaction } = bridges.accountBridge
  const transaction = updateTransaction(createTransaction(account), { recipient: FRIEND, ...patch })
  return prepareTransaction(account, transaction)
}

async function sync(account: Account): Promise<Account> {
  return (await firstValueFrom(bridges.accountBridge.sync(account, syncConfig)))(account)
}
