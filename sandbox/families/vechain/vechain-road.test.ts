import { expect, test } from 'vitest'
import { vechainApi } from '#coins/vechain/coin-api.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Account, TokenAccount } from '#core/model/account.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import { followAccount, holdClock } from '../../test-account.ts'
import { getSigned, openTestWallet, sumOperations } from '../../test-wallet.ts'
import { chain, harbour, road, vtho } from '../vechain.ts'
import { GAS_PRICE, VTHO } from './chain.ts'

const coins = (amount: number | string) => new BigNumber(amount).shiftedBy(18)
const { recipient } = road

async function openWallet() {
  holdClock()
  const wallet = await openTestWallet('vechain')
  return { ...wallet, accounts: await wallet.scan() }
}

const find = (account: Account, token: { id: string }) =>
  account.subAccounts?.find(one => one.token.id === token.id) as TokenAccount

test('a block tells what it moved, VET and tokens', async () => {
  const { accounts, sandbox } = await openWallet()
  const address = accounts[0]?.freshAddress ?? ''
  const context = createCoinApiContext('vechain')
  const { info, transactions } = await vechainApi.getBlock(context, 2)
  expect(info).toEqual(await vechainApi.getBlockInfo(context, 2))
  expect(info.parent).toMatchObject({ height: 1, hash: chain.getBlock(1)?.id })
  const received = transactions
    .flatMap(({ operations }) => operations)
    .filter(one => one.address === address)
  expect(received.map(({ asset, amount }) => [asset.type, amount])).toEqual([
    ['native', 800n * 10n ** 18n],
    [harbour.tokenType, 75n * 10n ** 18n],
    ['native', 25n * 10n ** 18n],
  ])
  await expect(vechainApi.getBlock(context, -1)).rejects.toThrow('invalid revision -1')
  await sandbox.stop()
})

test('VTHO and other tokens are paid, and VTHO pays all fees', async () => {
  const { accounts, ...wallet } = await openWallet()
  const [account, poor] = accounts as [Account, Account]
  const user = followAccount(wallet, account)
  const send = async (patch: Partial<GenericTransaction>) => {
    const { operation } = await user.run(patch)
    expect(user.account.operations[0]?.hash).toBe(operation.hash)
    return user.account
  }
  expect(account.feesCurrency?.id).toBe(vtho.id)
  const energy = find(account, vtho)
  // 5 of them came by themselves.
  expect([energy.balance, sumOperations(energy)]).toEqual([coins(345), coins(340)])

  const paid = await send({ subAccountId: energy.id, recipient, amount: coins(20) })
  const read = (type: string) => find(paid, vtho).operations.find(one => one.type === type)
  const fee = read('FEES')
  expect(read('OUT')?.value).toEqual(coins(20))
  expect(fee?.value).toEqual(fee?.fee)
  expect(find(paid, vtho).balance).toEqual(coins(325).minus(fee?.fee ?? 0))
  expect(paid.balance).toEqual(account.balance)

  const { id } = find(paid, harbour)
  const given = await send({ subAccountId: id, recipient, useAllAmount: true })
  expect(find(given, harbour).balance).toEqual(coins(0))
  expect(chain.getBalance(recipient, harbour.contractAddress)).toBe(75n * 10n ** 18n)

  chain.setLeastPrice((GAS_PRICE * 3n) / 2n)
  const { estimatedFees } = await user.prepare({ recipient, amount: coins(1) })
  // It costs what the window has shown, as nothing else is called.
  expect((await user.run({ recipient, amount: coins(1) })).operation.fee).toEqual(estimatedFees)
  chain.setLeastPrice(GAS_PRICE)

  const emptied = await send({ recipient, useAllAmount: true })
  expect(emptied.balance).toEqual(coins(0))
  const last = await send({ subAccountId: energy.id, recipient, useAllAmount: true })
  // What the payment cost less than it allowed stays.
  expect(find(last, vtho).balance.lt(coins(0.2))).toBe(true)

  const errors = await followAccount(wallet, poor).findErrors({ recipient, amount: coins(1) })
  expect(errors).toMatchObject({ amount: 'NotEnoughVTHO' })
  await wallet.sandbox.stop()
})

test('a payment that fails on the chain stays in the history, with what it has cost', async () => {
  const { accounts, sandbox, ...wallet } = await openWallet()
  const [, account] = accounts as [Account, Account]
  chain.give(account.freshAddress, 10n ** 20n, VTHO)
  const funded = await wallet.sync(account)
  const transaction = await wallet.prepare(funded, { recipient, amount: coins(100) })
  const signedOperation = await wallet.sign(funded, transaction)
  // Meanwhile, the account pays somebody else from another wallet.
  chain.pay(funded.freshAddress, [{ to: recipient, value: String(10n ** 20n), data: '0x' }])
  const sent = await wallet.bridge.broadcast({ account: funded, signedOperation })
  chain.close()

  let latest: Account = { ...funded, pendingOperations: [sent] }
  for (const _sync of ['first', 'second']) {
    latest = await wallet.restore(await wallet.sync(latest))
    expect(latest.pendingOperations).toEqual([])
    expect(latest.operations.filter(({ hasFailed }) => hasFailed)).toMatchObject([
      { hash: sent.hash, type: 'FEES', value: coins(0), recipients: [recipient] },
    ])
    expect(sumOperations(latest)).toEqual(latest.balance)
    const { operations, balance } = find(latest, vtho)
    const fee = operations.find(({ hash }) => hash === sent.hash)
    expect(fee).toMatchObject({ type: 'FEES', value: coins(100).minus(balance) })
  }
  await sandbox.stop()
})

test('an app hands over a transaction of its own, and gets it signed', async () => {
  const { accounts, bridge, sandbox } = await openWallet()
  chain.give(accounts[0]?.freshAddress ?? '', 10n ** 20n, VTHO)
  chain.give(accounts[0]?.freshAddress ?? '', 10n ** 19n)
  const account = accounts[0] as Account
  const sign = (transaction: string) =>
    getSigned(bridge.signRawOperation({ account, transaction, deviceId: '' }))
  const body = {
    chainTag: 0x4a,
    blockRef: chain.getTip().id.slice(0, 18),
    expiration: 18,
    clauses: [{ to: recipient, value: '0x7', data: '0x' }],
    gas: 21000,
    dependsOn: null,
    nonce: '0x5',
  }
  const before = chain.getBalance(recipient)
  await bridge.broadcast({ account, signedOperation: await sign(JSON.stringify(body)) })
  chain.close()
  expect(chain.getBalance(recipient)).toBe(before + 7n)
  for (const wrong of ['{', '{}', JSON.stringify({ ...body, reserved: { features: 1 } })]) {
    await expect(sign(wrong)).rejects.toThrow('Message is not a valid JSON object')
  }
  await sandbox.stop()
})
