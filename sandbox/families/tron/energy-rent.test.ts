import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import type { TronTransaction } from '#coins/tron/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { intentFromTransaction } from '#core/generic-bridge/transaction-intent.ts'
import type { Account } from '#core/model/account.ts'
import type { Intent } from '#core/model/coin-api.ts'
import type { EnergyRentOrder, EnergyRentSeam } from '#core/model/energy-rent.ts'
import { getSigned, openTestWallet } from '../../test-wallet.ts'
import { execute, friend, usdt } from '../tron.ts'
import { addressAt } from './keys.ts'

let wallet: Awaited<ReturnType<typeof openTestWallet>>
let account: Account
let seam: EnergyRentSeam

beforeAll(async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  wallet = await openTestWallet('tron')
  account = (await wallet.scan())[0] as Account
  seam = (await loadCoinModulePart('tron', 'loadSponsoredApi')) as EnergyRentSeam
})
afterAll(async () => {
  await wallet.sandbox.stop()
  vi.useRealTimers()
})

const findToken = (holder = account) =>
  holder.subAccounts?.find(({ token }) => token.id === usdt.id)

async function preparePayment(account: Account, usdt = 20) {
  const subAccountId = findToken(account)?.id
  const patch = { subAccountId, amount: new BigNumber(usdt * 1e6), recipient: friend }
  const blank = wallet.bridge.createTransaction(account)
  const draft = wallet.bridge.updateTransaction(blank, patch)
  const transaction: TronTransaction = await wallet.bridge.prepareTransaction(account, draft)
  return { transaction, intent: await intentFromTransaction(account, transaction) }
}

async function wait(): Promise<void> {
  vi.setSystemTime(Date.now() + 10_000)
  account = await wallet.sync(account)
}

async function order(intent: Intent): Promise<EnergyRentOrder> {
  const { value } = await seam.estimateSponsoredFeeQuote(intent)
  return seam.craftEnergyRentTransaction(await seam.buildEnergyRentRequest(intent, value))
}

test('energy that is paid for in USDT pays for a transfer', async () => {
  const { transaction, intent } = await preparePayment(account)
  expect(await seam.listFeeOptions(intent)).toMatchObject([{ id: 'tronify' }, { id: 'standard' }])
  expect(await seam.listFeeOptions({ ...intent, asset: { type: 'native' } })).toHaveLength(1)

  const placed = await order(intent)
  const { toSign } = seam.getEnergyRentSignaturePayload(placed.transaction)
  const signing = wallet.bridge.signRawOperation({ account, transaction: toSign, deviceId: '' })
  const { signature } = await getSigned(signing)
  const target = { receiverAddress: account.freshAddress, energyNeeded: 64_285 }
  expect(await seam.isEnergyDelivered(target)).toBe(false)
  await seam.submitEnergyRentPayment({
    orderId: placed.orderId,
    signedTransaction: seam.buildSignedEnergyRentTransaction(placed.transaction, signature),
  })
  await wait()
  const payer = { orderId: placed.orderId, payerAddress: account.freshAddress }
  await seam.awaitEnergyDelivery(payer, target)
  expect(findToken()?.balance).toEqual(new BigNumber(318.25e6))

  const { transaction: cheaper } = await preparePayment(account)
  expect(cheaper.fees?.lt(transaction.fees ?? 0)).toBe(true)
  expect(cheaper.fees?.lt(1e6)).toBe(true)
})

test('a service that is busy for a moment still lends', async () => {
  const { intent } = await preparePayment(account)
  const { fetch } = globalThis
  let asked = 0
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
    String(request[0]).endsWith('/quote') && asked++ === 0
      ? new Response('', { status: 429 })
      : fetch(...request),
  )
  expect(await seam.estimateSponsoredFeeQuote(intent)).toMatchObject({ value: 1_750_000n })
  vi.unstubAllGlobals()
})

/** Lets the service write something else than was agreed. */
function forge(change: (order: Record<string, unknown>) => object) {
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const answer = await fetch(...request)
    if (!String(request[0]).endsWith('/order')) return answer
    const placed = await answer.json()
    return Response.json({ ...placed, ...change(placed) })
  })
}

test.each([
  ['costs more', () => ({ payCoinAmt: '9' }), 'above the approved'],
  ['is dearer than it says', () => ({ payCoinAmt: '1.7' }), 'is one of 1750000'],
  ['has another name', () => ({ payCoinCode: 'TRX' }), 'USDT was approved'],
  [
    'does more',
    ({ transaction }: Record<string, unknown>) => {
      const { raw_data_hex: raw, txID } = transaction as Record<string, string>
      return { transaction: { txID, raw_data_hex: `${raw}5201aa` } }
    },
    'does more than pay',
  ],
])('an order that %s is never signed', async (_what, change, reason) => {
  const { intent } = await preparePayment(account)
  forge(change)
  await expect(order(intent)).rejects.toThrow(reason)
  vi.unstubAllGlobals()
})

test('nobody pays for energy who then cannot pay for the bytes', async () => {
  const sender = addressAt(1)
  const receive = async (trx: number) => {
    const value = { to_address: sender, amount: trx * 1e6 }
    execute({ type: 'TransferContract', value })
    await wait()
    const poor = (await wallet.scan()).find(({ freshAddress }) => freshAddress === sender)
    return (await preparePayment(poor as Account, 5)).intent
  }
  // What comes free each day is enough for one payment, and there are two.
  const refused = seam.estimateSponsoredFeeQuote(await receive(0.01))
  await expect(refused).rejects.toMatchObject({ name: 'EnergyRentNotApplicableError' })
  expect(await seam.estimateSponsoredFeeQuote(await receive(1))).toMatchObject({
    value: 1_750_000n,
  })
})

test('the user may agree to a higher price', async () => {
  const { intent } = await preparePayment(account)
  forge(() => ({ payCoinAmt: '2' }))
  const error = await order(intent).catch(error => error)
  vi.unstubAllGlobals()
  expect(seam.classifyRentOrderError(error)).toMatchObject({
    reason: 'priceAboveApproved',
    offered: { amount: 2_000_000n },
  })
})

test.each([
  [5, 'ends once the node answers'],
  [6, 'gives up, and says that the energy may still come'],
])('after %i failures in a row, the wait %s', async failures => {
  const { fetch } = globalThis
  let asked = 0
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
    String(request[0]).includes('getaccountresource') && asked++ < failures
      ? new Response('no', { status: 400 })
      : fetch(...request),
  )
  const { freshAddress } = account
  const order = { orderId: '', payerAddress: freshAddress }
  const target = { receiverAddress: freshAddress, energyNeeded: 0 }
  const waiting = seam.awaitEnergyDelivery(order, target, { intervalMs: 1, paymentTxId: 'ab' })
  const name = await waiting.then(
    () => 'delivered',
    error => `${error.name} ${error.paymentTxId}`,
  )
  vi.unstubAllGlobals()
  expect(name).toBe(failures > 5 ? 'EnergyRentTimeout ab' : 'delivered')
})
