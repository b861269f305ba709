import { hexToBytes } from '@noble/hashes/utils.js'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, TokenAccount } from '#core/model/account.ts'
import { openTestWallet, sumOperations, type TestWallet } from '../../test-wallet.ts'
import { friend, owner, stranger } from '../concordium.ts'
import { readPayment } from './read-transaction.ts'

let wallet: TestWallet
let account: Account
beforeAll(async () => {
  wallet = await openTestWallet('concordium')
  account = (await wallet.scan()).find(({ freshAddress }) => freshAddress === owner) as Account
})
afterAll(async () => {
  vi.useRealTimers()
  await wallet.sandbox.stop()
})

const findEuros = (holder: Account) => listTokenAccounts(holder)[0] as TokenAccount

async function prepareEuros(recipient: string, memo?: string) {
  const { bridge } = wallet
  const amount = new BigNumber(12_500_000)
  const patch = { recipient, amount, subAccountId: findEuros(account).id, ...(memo && { memo }) }
  return bridge.prepareTransaction(
    account,
    bridge.updateTransaction(bridge.createTransaction(account), patch),
  )
}

it('pays with a token, and the fee with coins', async () => {
  expect(findEuros(account).balance.toFixed()).toBe('250000000')
  const transaction = await prepareEuros(friend, 'Rent')
  const { errors, estimatedFees } = await wallet.bridge.getTransactionStatus(account, transaction)
  expect(errors).toEqual({})
  const signedOperation = await wallet.sign(account, transaction)
  await wallet.bridge.broadcast({ account, signedOperation })

  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 })
  const synced = await wallet.restore(await wallet.sync(account))
  expect(synced.balance).toEqual(account.balance.minus(estimatedFees))
  expect(sumOperations(synced)).toEqual(synced.balance)
  expect(synced.operations[0]).toMatchObject({ type: 'FEES', subOperations: [{ type: 'OUT' }] })
  const euros = findEuros(synced)
  expect(euros.balance.toFixed()).toBe('237500000')
  expect(sumOperations(euros)).toEqual(euros.balance)
  expect(euros.operations[0]).toMatchObject({ type: 'OUT', recipients: [friend] })
})

it('reads amounts that come as numbers, and tokens that do not tell their rules', async () => {
  const read = async () => {
    const found = (await wallet.scan()).find(({ id }) => id === account.id) as Account
    return [found, findEuros(found)].map(({ balance, operationsCount }) => [
      balance.toFixed(),
      operationsCount,
    ])
  }
  const expected = await read()
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const response = await fetch(...request)
    if (!String(request[0]).includes('concordium-proxy')) return response
    const text = await response.text()
    return new Response(
      text.replace(/"(-?\d+)"/g, '$1').replace(/,"moduleState":\{.*?\}/g, ''),
      response,
    )
  })
  expect(await read()).toEqual(expected)
  vi.unstubAllGlobals()
})

const nobody = '3a9gh23nNY3kH4k3ajaCqAbM8rcbWMor2VhEzQ6qkn2r17UU7w'

it('pays no coins to an address without an account', async () => {
  const payment = { recipient: nobody, amount: new BigNumber(1) }
  const transaction = await wallet.prepare(account, payment)
  const { errors } = await wallet.bridge.getTransactionStatus(account, transaction)
  expect(errors).toMatchObject({ recipient: { name: 'ConcordiumRecipientAccountNotFound' } })
})

it.each([
  ['somebody whom the issuer has not approved', stranger, 'ConcordiumRecipientNotAllowed'],
  ['an address without an account', nobody, 'ConcordiumRecipientAccountNotFound'],
])('pays no token to %s', async (_, recipient, name) => {
  const transaction = await prepareEuros(recipient)
  const { errors } = await wallet.bridge.getTransactionStatus(account, transaction)
  expect(errors).toMatchObject({ recipient: { name } })
})

it('names what the device cannot sign, though nobody tells its fee', async () => {
  const transaction = await prepareEuros(friend, 'm'.repeat(460))
  const { errors } = await wallet.bridge.getTransactionStatus(account, transaction)
  expect(errors).toMatchObject({ transaction: { name: 'ConcordiumMemoTooLong' } })
})

it('can sign again what was signed too late', async () => {
  const payment = { recipient: friend, amount: new BigNumber(1) }
  const signedOperation = await wallet.sign(account, await wallet.prepare(account, payment))
  vi.setSystemTime(Date.now() + 61 * 60_000)
  const sending = wallet.bridge.broadcast({ account, signedOperation })
  await expect(sending).rejects.toMatchObject({ name: 'TransactionExpired' })
})

it('pays in the time of the chain, for the computer’s clock may be wrong', async () => {
  const { fetch } = globalThis
  const lastFinalizedTime = new Date(Date.now() + 5 * 3_600_000).toISOString()
  vi.stubGlobal('fetch', async (address: string, init?: RequestInit) =>
    address.includes('consensusInfo') ? Response.json({ lastFinalizedTime }) : fetch(address, init),
  )
  const payment = { recipient: friend, amount: new BigNumber(1) }
  const signed = await wallet.sign(account, await wallet.prepare(account, payment))
  vi.unstubAllGlobals()
  const { expiry } = readPayment(hexToBytes(signed.signature).slice(71))
  expect(expiry * 1000).toBeGreaterThan(Date.parse(lastFinalizedTime))
})
