import { hexToBytes } from '@noble/hashes/utils.js'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { explorer, node } from '#sandbox/families/evm.ts'
import { openTestWallet, sumOperations } from '#sandbox/test-wallet.ts'

const recipient = '0x000000000000000000000000000000000000dEaD'
const COIN = new BigNumber(10).pow(18)

// The chains of the sandbox confirm what has waited for a while. Here it waits for the test.
beforeEach(() => void vi.setSystemTime(Date.now()))
afterEach(() => void vi.useRealTimers())

// Behind the maker's explorer, and behind a node and a public explorer that can disagree.
test.each([
  ['ethereum', explorer.controls],
  ['monad', node.controls],
])('%s: whatever the network does, the account stays true', async (currencyId, controls) => {
  const wallet = await openTestWallet(currencyId)
  const chain = await findChain(currencyId)
  let [account] = (await wallet.scan()) as [Account]
  const start = account.balance
  const { bridge } = wallet
  const send = async (part: number) => {
    const transaction = await wallet.prepare(account, { recipient, amount: COIN.times(part) })
    expect((await bridge.getTransactionStatus(account, transaction)).errors).toEqual({})
    const signedOperation = await wallet.sign(account, transaction)
    const operation = await bridge.broadcast({ account, signedOperation })
    account = addPendingOperation(account, operation)
    return operation
  }
  const sync = async () => {
    account = await wallet.sync(account)
    expect(sumOperations(account)).toEqual(account.balance)
  }

  // The node takes the payment, and nobody hears of it.
  controls.lostAnswers = 1
  const unheard = await send(0.1)
  expect(controls.lostAnswers).toBe(0)
  // The next one gets a number of its own, though a node that lags does not know the first one.
  node.controls.lag = 1
  const second = await send(0.2)
  expect(second.transactionSequenceNumber?.minus(1)).toEqual(unheard.transactionSequenceNumber)
  node.controls.lag = 0
  await chain.mine()
  await sync()
  expect(account.pendingOperations).toEqual([])
  const fees = BigNumber.sum(...account.operations.slice(0, 2).map(({ fee }) => fee))
  expect(account.balance).toEqual(start.minus(COIN.times(0.3)).minus(fees))

  // Money that came goes with its block, and a payment moves to another one.
  const gift = await chain.pay({ to: account.freshAddress, value: 5n })
  const moved = await send(0.1)
  await chain.mine()
  await sync()
  expect(account.operations.map(({ hash }) => hash)).toContain(gift)
  await chain.reorganise(1, [gift])
  await sync()
  expect(account.operations.map(({ hash }) => hash)).not.toContain(gift)
  expect(account.operations.filter(({ hash }) => hash === moved.hash)).toHaveLength(1)

  // One that every node forgets goes on waiting: silence may also be a node that lags.
  const dropped = await send(0.1)
  chain.drop(dropped.hash)
  const behind = await send(0.05)
  await chain.mine()
  await sync()
  expect(account.pendingOperations.map(({ hash }) => hash).sort()).toEqual(
    [dropped.hash, behind.hash].sort(),
  )
  await wallet.sandbox.stop()
})

test('wrapped coins are there as a token', async () => {
  const wallet = await openTestWallet('ethereum')
  const chain = await findChain('ethereum')
  const { address: recipient } = chain.row.wrappedCoin
  let [account] = (await wallet.scan()) as [Account]
  const call = async (amount: BigNumber, data: string) => {
    const { bridge } = wallet
    const fields = { recipient, amount, data: hexToBytes(data) }
    const blank = bridge.updateTransaction(bridge.createTransaction(account), fields)
    const transaction = await bridge.prepareTransaction(account, blank)
    const signedOperation = await wallet.sign(account, transaction)
    await bridge.broadcast({ account, signedOperation })
    await chain.mine()
    account = await wallet.sync(account)
    const token = account.subAccounts?.find(({ token }) => token.contractAddress === recipient)
    if (!token) throw new Error('The token is missing')
    expect(sumOperations(token)).toEqual(token.balance)
    expect(sumOperations(account)).toEqual(account.balance)
    return token.balance
  }
  expect(await call(COIN.div(4), 'd0e30db0')).toEqual(COIN.div(4))
  const rest = COIN.div(10)
  const unwrapped = COIN.div(4).minus(rest).toString(16).padStart(64, '0')
  expect(await call(new BigNumber(0), `2e1a7d4d${unwrapped}`)).toEqual(rest)
  await wallet.sandbox.stop()
})
