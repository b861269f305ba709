import { afterEach, expect, test, vi } from 'vitest'
import { changeHolders, flattenAccounts } from '#core/accounts/account-parts.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { readFamilyMemo } from '#core/coin-modules/family-memo.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { listenLogs } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { readWholeHistory } from '#renderer/screens/accounts/export/read-whole-history.ts'
import { toSignFlowInfos } from '#wallet-api/handlers/sign-flow-infos.ts'
import { toAppFamily } from '#wallet-api/manifests/family-names.ts'
import { deserializeTransaction } from '#wallet-api/sdk/app-transaction.ts'
import type { SandboxRoad } from './family.ts'
import { loadFamilies } from './load-families.ts'
import { sufferHarms } from './test-harms.ts'
import { openTestWallet, sumOperations, type TestWallet } from './test-wallet.ts'

/** The roads of all families, dealt out to some parts. Each part has a test file of its own, and they run side by side. */
export async function testRoads(part: number, parts: number): Promise<void> {
  const roads = [...(await loadFamilies()).values()].flatMap(({ road }) => road ?? [])
  afterEach(() => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  })
  const own = roads.filter((_, index) => index % parts === part - 1)
  test.each(own)('$currencyId: an account is found, shows its address and sends', walkRoad)
}

async function walkRoad(road: SandboxRoad): Promise<void> {
  const wallet = await openTestWallet(road.currencyId)
  // Without a record that could not be read, all that shows is a wrong sum.
  const leftOut: string[] = []
  const stopListening = listenLogs(({ type, message, data }) => {
    if (type === 'odd-record') leftOut.push(`${message}: ${data}`)
  })
  const account = (await wallet.scan()).find(({ balance }) => balance.gt(0))
  stopListening()
  if (!account) throw new Error('The sandbox gives the device no money')
  expect(sumOperations(account), leftOut.join('\n')).toEqual(account.balance)
  expect(await wallet.showAddress(account)).toMatchObject({ address: account.freshAddress })
  // Who thinks of a swap learns its fee before there is a recipient.
  const nobody = wallet.bridge.getEstimationRecipient(account)
  expect(await wallet.bridge.validateAddress(nobody, road)).toBe(true)

  const { magnitude = 0 } = wallet.currency.units[0] ?? {}
  const amount = new BigNumber(road.amount).shiftedBy(magnitude)
  const transaction = await wallet.prepare(account, { ...road, amount })
  expect(wallet.restoreTransaction(transaction)).toEqual(transaction)
  expect(readFamilyMemo(transaction)).toBe(road.memo)
  const { errors, estimatedFees } = await wallet.bridge.getTransactionStatus(account, transaction)
  expect(errors).toEqual({})
  const { kovaTx } = await toSignFlowInfos(account, describeForApp(wallet.currency, transaction))
  const asked = wallet.bridge.updateTransaction(wallet.bridge.createTransaction(account), kovaTx)
  const sameForApp = await wallet.bridge.prepareTransaction(account, asked)
  expect(sameForApp).toEqual({ ...sameForApp, ...transaction })

  const answer = (answer: 'approve' | 'refuse') =>
    wallet.sandbox.device.configure({ answers: { answer, after: 0 } })
  answer('refuse')
  const refused = wallet.sign(account, transaction)
  await expect(refused).rejects.toMatchObject({ name: 'UserRefusedOnDevice' })
  answer('approve')
  const signedOperation = await wallet.sign(account, transaction)
  loseEachAnswerOnce()
  const operation = await wallet.bridge
    .broadcast({ account, signedOperation })
    .catch(goOnWithPerhapsSent)
  vi.unstubAllGlobals()
  const { hash } = operation
  const waiting = await wallet.restore(addPendingOperation(account, operation))
  expect(waiting.pendingOperations).toMatchObject([{ hash }])

  // The chains of the sandbox confirm what has waited for a while.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 })
  const synced = await wallet.sync(waiting)
  expect(synced.pendingOperations).toEqual([])
  const confirmed = synced.operations.find(one => one.hash === hash)
  // Some chains also list the address that takes the change.
  const recipients = expect.arrayContaining([road.recipient])
  expect(confirmed).toMatchObject({ type: 'OUT', recipients })
  // Some chains charge less than the most that the payment allows.
  const { value, fee, extra } = confirmed as Operation
  expect(fee.lte(estimatedFees)).toBe(true)
  // Some are paid in a token.
  expect(value).toEqual(extra.feeCurrencyAddress ? amount : amount.plus(fee))
  expect(synced.balance).toEqual(account.balance.minus(value))
  expect(sumOperations(synced)).toEqual(synced.balance)
  await forgetOldOperations(wallet, synced)
  await sufferHarms(wallet, synced, { ...road, amount })
  await wallet.sandbox.stop()
}

/** Of a long history, only the newest part is stored. An export needs all of it. */
async function forgetOldOperations(wallet: TestWallet, account: Account): Promise<void> {
  const stored = changeHolders(account, one => ({ ...one, operations: one.operations.slice(0, 1) }))
  const bridgeCache = { hydrateCurrency: async () => {}, prepareCurrency: async () => {} }
  const sources = { getAccountBridge, bridgeCache, blacklistedTokenIds: [] }
  const whole = await readWholeHistory(await wallet.restore(stored), sources)
  const listIds = (holders: Account) =>
    flattenAccounts([holders]).map(one => one.operations.map(({ id }) => id).sort())
  expect([whole.isWhole, listIds(whole.account)]).toEqual([true, listIds(account)])
}

/** Some chains tell nothing of a payment before a block has it. */
export function goOnWithPerhapsSent(error: Error & { operation?: Operation }): Operation {
  if (!isErrorNamed(error, 'MaybeSent') || !error.operation) throw error
  return error.operation
}

/** The payment as an embedded app asks for it. */
function describeForApp(currency: CryptoCurrency, transaction: TransactionCommon) {
  const { amount, recipient } = transaction
  const family = toAppFamily(currency.family)
  const memo = readFamilyMemo(transaction)
  const payment = { family, recipient, amount: amount.toFixed(), ...(memo && { memo }) }
  return deserializeTransaction({
    ...payment,
    ...(family === 'ripple' && { tag: Number(memo) }),
    ...(family === 'stellar' && { memoType: 'MEMO_TEXT', memoValue: memo }),
    ...(family === 'solana' && { model: { kind: 'transfer', uiState: { memo } } }),
  })
}

/** What is sent arrives. Who takes it for lost would pay twice. */
function loseEachAnswerOnce(): void {
  const { fetch } = globalThis
  const lost = new Set<string>()
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
    const answer = await fetch(input, init)
    const body = await new Response(init?.body).text()
    const request = `${input} ${body.replace(/"id":\d+/, '')}`
    if (lost.size === lost.add(request).size) return answer
    throw new TypeError('fetch failed')
  })
}
