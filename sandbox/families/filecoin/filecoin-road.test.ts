import { expect, test } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import { openTestWallet, sumOperations } from '../../test-wallet.ts'
import { chain, dollar, friend, ownerForContracts } from '../filecoin.ts'
import { addressAt } from './filecoin-app.ts'
import { toText } from './forms.ts'

const fil = (amount: number) => new BigNumber(amount).shiftedBy(18)

async function openWallet() {
  const wallet = await openTestWallet('filecoin')
  const account = (await wallet.scan()).find(({ balance }) => balance.gt(0)) as Account
  const prepare = (latest: Account, patch: Partial<GenericTransaction>) =>
    wallet.bridge.prepareTransaction(
      latest,
      wallet.bridge.updateTransaction(wallet.bridge.createTransaction(latest), patch),
    )
  const check = async (latest: Account, patch: Partial<GenericTransaction>) => {
    const { errors } = await wallet.bridge.getTransactionStatus(
      latest,
      await prepare(latest, patch),
    )
    return Object.fromEntries(Object.entries(errors).map(([field, { name }]) => [field, name]))
  }
  const send = async (latest: Account, patch: Partial<GenericTransaction>) => {
    expect(await check(latest, patch)).toEqual({})
    const signedOperation = await wallet.sign(latest, await prepare(latest, patch))
    const sent = await wallet.bridge.broadcast({ account: latest, signedOperation })
    chain.close()
    const synced = await wallet.sync(latest)
    expect(sumOperations(synced)).toEqual(synced.balance)
    expect(synced.operations[0]).toMatchObject({ hash: sent.hash, hasFailed: false })
    return synced
  }
  return { ...wallet, account, check, send }
}

test('a token is paid to an Ethereum address, and so are coins', async () => {
  const { account, check, send, sandbox } = await openWallet()
  const held = account.subAccounts?.[0]
  expect(held).toMatchObject({ token: { id: dollar.id }, balance: fil(250) })
  const payment = { subAccountId: held?.id ?? '', recipient: friend }
  expect(await check(account, { ...payment, amount: fil(251) })).toEqual({
    amount: 'NotEnoughBalance',
  })
  // Whoever has the token already costs less gas, which would not do for somebody new.
  await check(account, { ...payment, recipient: ownerForContracts, amount: fil(20) })
  const paid = await send(account, { ...payment, amount: fil(20) })
  expect(paid.subAccounts?.[0]).toMatchObject({ balance: fil(230) })
  expect(paid.subAccounts?.[0]?.operations[0]).toMatchObject({ type: 'OUT', value: fil(20) })
  expect(chain.getHolder(toText(friend))?.tokens.get(toText(dollar.contractAddress))).toBe(
    20n * 10n ** 18n,
  )
  // The contract would not know whom to pay.
  expect(await check(paid, { ...payment, recipient: addressAt(1), amount: fil(1) })).toEqual({
    recipient: 'InvalidRecipientForTokenTransfer',
  })
  const emptied = await send(paid, { ...payment, useAllAmount: true })
  expect(emptied.subAccounts?.[0]?.balance).toEqual(fil(0))

  const given = await send(emptied, { recipient: friend, amount: fil(3) })
  expect(chain.getHolder(toText(friend))?.coins).toBe(3n * 10n ** 18n)
  const all = await send(given, { recipient: addressAt(1), useAllAmount: true })
  // What the payment cost less than it allowed comes back.
  expect(all.balance.lt(fil(0.000001))).toBe(true)
  await sandbox.stop()
})
