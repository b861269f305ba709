import { expect, test } from 'vitest'
import { evmFamily } from '#coins/evm/family.ts'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { createExchangeTransaction, type ExchangePayment } from './exchange-transaction.ts'

registerCoinModules([evmFamily])

const account = makeTestAccount('0xfrom')
const token = makeTestTokenAccount(account)

test.each<[string, Partial<ExchangePayment>, holder: typeof account | typeof token]>([
  ['a memo on a chain without memos', { payinExtraId: '7' }, account],
  ['data with a token', { extraTransactionParameters: '0xcafe' }, token],
])('a payment that would lose %s is not made', async (_case, asked, holder) => {
  const { currency } = account
  const payment = { recipient: '0xpay', amount: '5', currency, ...asked }
  await expect(createExchangeTransaction(payment, holder, account)).rejects.toThrow('cannot carry')
  const plain = { ...payment, payinExtraId: null, extraTransactionParameters: null }
  await expect(createExchangeTransaction(plain, holder, account)).resolves.toBeTruthy()
})
