import { firstValueFrom, lastValueFrom, take, toArray } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ZcashAccount } from '#coins/zcash/account.ts'
import { getFullViewingKey, getShieldedAddress } from '#coins/zcash/bridge/account-keys.ts'
import { DUST_THRESHOLD } from '#coins/zcash/errors.ts'
import { provideZcashNative } from '#coins/zcash/native/native-access.ts'
import { createPrivateInfo, type ZcashPrivateInfo } from '#coins/zcash/private-info.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { SYNC_TYPE_PRIVATE } from '#core/model/account-bridge.ts'
import { openTestWallet, sumOperations } from '../test-wallet.ts'
import { findChain } from './bitcoin/chain/chains.ts'
import { lendLibrary } from './zcash/lend-library.ts'
import * as library from './zcash/native-library.js'

const deviceId = ''
const privately = { paginationConfig: {}, syncType: SYNC_TYPE_PRIVATE }

const native = lendLibrary(async () => library)
beforeEach(() => {
  library.pace.milliseconds = 1
  provideZcashNative(() => native)
})
afterEach(() => vi.useRealTimers())

async function openAccount() {
  const wallet = await openTestWallet('zcash')
  const [found] = await wallet.scan()
  if (!found) throw new Error('The sandbox has no Zcash account')
  const { viewKey } = await getFullViewingKey(found, { deviceId })
  const { address } = await getShieldedAddress(found, { deviceId, display: true })
  const privateInfo = { ...createPrivateInfo(), ufvk: viewKey, shieldedAddress: address }
  const account = { ...found, privateInfo }
  return { wallet, account: account as ZcashAccount, publicBalance: found.balance }
}

test('a private balance grows with the scan, also over a restart in its middle, and is spent', async () => {
  const { wallet, account, publicBalance } = await openAccount()
  const { bridge } = wallet

  // The wallet ends while the scan runs.
  const running = { ...account.privateInfo, syncState: 'running' } as ZcashPrivateInfo
  const updates = await lastValueFrom(bridge.sync(account, privately).pipe(take(6), toArray()))
  const half = updates.reduce<ZcashAccount>((latest, update) => update(latest), {
    ...account,
    privateInfo: running,
  })
  const restored = (await wallet.restore(half)) as ZcashAccount
  expect(restored.privateInfo).toEqual({ ...half.privateInfo, syncState: 'stopped' })
  expect(restored.operations).toHaveLength(half.operations.length)
  expect(restored.privateInfo?.transactions.length).toBeGreaterThan(0)
  expect(restored.privateInfo?.transactions.length).toBeLessThan(3)

  const readRest = async (from: ZcashAccount) => {
    const rest = await lastValueFrom(bridge.sync(from, privately).pipe(toArray()))
    return rest.reduce((latest, update) => update(latest), from) as ZcashAccount
  }
  const complete = await readRest(restored)
  expect(complete.privateInfo).toMatchObject({ syncState: 'complete', progress: 100 })
  // Later scans only add to what is known.
  const later = { ...complete, privateInfo: { ...complete.privateInfo, syncState: 'running' } }
  expect(await wallet.restore(later)).toMatchObject({ privateInfo: { syncState: 'complete' } })
  const shielded = complete.balance.minus(publicBalance)
  expect(shielded.toFixed()).toBe('201990000')
  expect(sumOperations(complete)).toEqual(complete.balance)
  expect(complete.operations.map(({ type }) => type)).toContain('SHIELDED_TX_IRONWOOD_OUT')

  // A sync of the other side that began before leaves it all in place.
  const synced = (await firstValueFrom(bridge.sync(account, { paginationConfig: {} })))(
    complete,
  ) as ZcashAccount
  expect(synced.balance).toEqual(complete.balance)
  expect(synced.operations).toEqual(complete.operations)

  const recipient = complete.privateInfo?.shieldedAddress ?? ''
  const blank = bridge.createTransaction(complete)
  const patch = { sender: 'private', recipient, amount: new BigNumber(50_000_000), memo: 'For you' }
  const draft = bridge.updateTransaction(blank, patch as Partial<typeof blank>)
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 20 * 60_000 })
  const ready = { ...complete, privateInfo: { ...complete.privateInfo, lastProcessedBlock: 9e6 } }
  const payment = await bridge.prepareTransaction(ready as ZcashAccount, draft)
  expect((await bridge.getTransactionStatus(ready as ZcashAccount, payment)).errors).toEqual({})
  const signedOperation = await wallet.sign(ready as ZcashAccount, payment)
  const silent = lendLibrary(async () => ({
    ...library,
    broadcastTransaction() {
      throw new Error('status: Unavailable, message: "transport error"')
    },
  }))
  provideZcashNative(() => silent)
  const unanswered = bridge.broadcast({ account: complete, signedOperation })
  await expect(unanswered).rejects.toMatchObject({ name: 'MaybeSent' })
  provideZcashNative(() => native)
  const operation = await bridge.broadcast({ account: complete, signedOperation })

  // No block has the payment yet, and a scan that comes too early does not miss it.
  const waiting = await readRest(addPendingOperation(complete, operation) as ZcashAccount)
  expect(waiting.pendingOperations).toHaveLength(1)
  // Had the wallet ended while it sent, only the scan could tell what became of the payment.
  const find = (account: ZcashAccount) => bridge.findSent({ account, signedOperation })
  expect(await find(waiting)).toBeUndefined()
  vi.setSystemTime(Date.now() + 2 * 60_000)
  const paid = await readRest(waiting)
  expect(paid.pendingOperations).toEqual([])
  expect(await find(paid)).toMatchObject({ hash: operation.hash })
  expect(paid.operations[0]).toMatchObject({ hash: operation.hash, recipients: [recipient] })
  expect(paid.operations[0]?.extra.memo).toBe('For you')
  expect(paid.balance.toFixed()).toBe(complete.balance.minus(50_010_000).toFixed())
  expect(sumOperations(paid)).toEqual(paid.balance)
  await wallet.sandbox.stop()
})

test('east of Greenwich, where it is tomorrow already, a scan from "today" misses nothing', async () => {
  const { wallet, account } = await openAccount()
  const birthday = new Date(Date.now() + 24 * 3_600_000).toISOString().slice(0, 10)
  const privateInfo = { ...account.privateInfo, birthday } as ZcashPrivateInfo
  const updates = wallet.bridge.sync({ ...account, privateInfo } as ZcashAccount, privately)
  let scanned = account
  await updates.forEach(update => {
    scanned = update(scanned) as ZcashAccount
  })
  // What has come today.
  expect(scanned.privateInfo?.transactions).toHaveLength(1)
  await wallet.sandbox.stop()
})

test('a payment between the balances stays pending until the scan has passed its block', async () => {
  const { wallet, account } = await openAccount()
  const payment = { recipient: account.freshAddress, amount: new BigNumber(1_000_000) }
  const signedOperation = await wallet.sign(account, await wallet.prepare(account, payment))
  const { extra, ...operation } = await wallet.bridge.broadcast({ account, signedOperation })
  const sent = { ...operation, extra: { ...extra, zcashPrivate: true } }
  const seen = (await wallet.sync(addPendingOperation(account, sent))) as ZcashAccount
  expect(seen.operations[0]?.hash).toBe(sent.hash)
  expect(seen.pendingOperations).toHaveLength(1)

  const chain = await findChain('zcash')
  chain?.mine()
  const privateInfo = { ...createPrivateInfo(), ufvk: 'uview1', lastProcessedBlock: 9e6 }
  const scanned: ZcashAccount = { ...seen, privateInfo }
  expect((await wallet.sync(scanned)).pendingOperations).toEqual([])
  await wallet.sandbox.stop()
})

test('who refuses the private address on the device is told so', async () => {
  const { wallet, account } = await openAccount()
  wallet.sandbox.device.configure({ answers: { answer: 'refuse', after: 0 } })
  const refused = getShieldedAddress(account, { deviceId, display: true })
  await expect(refused).rejects.toMatchObject({ name: 'UserRefusedOnDevice' })
  await wallet.sandbox.stop()
})

test('the chain takes the smallest payment that the wallet allows', async () => {
  const wallet = await openTestWallet('zcash')
  const [account] = await wallet.scan()
  if (!account) throw new Error('The sandbox has no Zcash account')
  const payment = { recipient: account.freshAddress, amount: new BigNumber(DUST_THRESHOLD) }
  const transaction = await wallet.prepare(account, payment)
  expect((await wallet.bridge.getTransactionStatus(account, transaction)).errors).toEqual({})
  const signedOperation = await wallet.sign(account, transaction)
  expect((await wallet.bridge.broadcast({ account, signedOperation })).hash).toBeTruthy()
  await wallet.sandbox.stop()
})

test('without the library a scan says what is missing, and with it finds the address', async () => {
  const { wallet, account } = await openAccount()
  const missing = lendLibrary(async () => {
    throw new Error('No Zcash library: ZCASH_NATIVE_MODULE names none')
  })
  provideZcashNative(() => missing)
  let latest = account
  const scan = new Promise<Error>((_, error) =>
    wallet.bridge.sync(account, privately).subscribe({
      next: update => {
        latest = update(latest) as ZcashAccount
      },
      error,
    }),
  )
  await expect(scan).rejects.toMatchObject({ name: 'ZcashLibraryMissing' })
  expect(latest.privateInfo?.lastSyncError?.name).toBe('ZcashLibraryMissing')

  provideZcashNative(() => native)
  const { shieldedAddress, ...info } = account.privateInfo as ZcashPrivateInfo
  const lacking: ZcashAccount = { ...latest, privateInfo: { ...info, shieldedAddress: null } }
  const update = await firstValueFrom(wallet.bridge.sync(lacking, privately))
  expect(update(lacking)).toMatchObject({ privateInfo: { shieldedAddress } })
  await wallet.sandbox.stop()
})

test('a payment is found in a block that has taken the place of a known one', async () => {
  const { wallet, account } = await openAccount()
  const scanned = await wallet.sync(account, SYNC_TYPE_PRIVATE)
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - 10 * 60_000 })
  const notes = [{ nullifier: '', amount: '9' }]
  const payment = { amountZat: '1', feeZat: '1', notes, recipient: 'u1' }
  const id = library.broadcastTransaction('', Buffer.from(JSON.stringify(payment)).toString('hex'))
  vi.useRealTimers()
  const again = (await wallet.sync(scanned, SYNC_TYPE_PRIVATE)) as ZcashAccount
  expect(again.privateInfo?.transactions.map(transaction => transaction.id)).toContain(id)
  await wallet.sandbox.stop()
})
