import { expect, it } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { TransactionExpired, UsedNonceError } from '#core/errors/coin-errors.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { UnexpectedHttpAnswer } from '#core/network/network-errors.ts'
import { canRetrySending, explainSendError } from './explain-send-error.ts'

registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    explainSendError({ message }) {
      if (message === 'too late') return new TransactionExpired()
      return message === 'nonce too low' ? new UsedNonceError() : undefined
    },
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])

const parentAccount = makeTestAccount('0x1')
const account = makeTestTokenAccount(parentAccount)
const urls = {
  faq: 'faq',
  txBroadcastErrors: { badTxns: 'txns', blobsLimit: 'blobs', txnMempoolConflict: 'conflict' },
}

it.each([
  ['UserRefusedOnDevice', '', false, { name: 'UserRefusedOnDevice' }],
  ['Error', 'txn-mempool-conflict', true, { url: 'conflict', coin: 'TEST', network: 'Ethereum' }],
  ['TalisoAPI4xx', 'nonce too low', true, { name: 'UsedNonceError' }],
  ['TransactionExpired', '', true, { name: 'TransactionExpired' }],
  ['PreviousTransactionPending', '', true, { name: 'PreviousTransactionPending' }],
  ['TalisoAPI4xx', 'too many', true, { name: 'TransactionBroadcastError', url: 'faq' }],
  ['Error', 'Invalid transaction: gas', true, { name: 'InvalidTransactionError' }],
])('%s "%s", signed: %s', (name, message, signed, expected) => {
  const error = Object.assign(new Error(message), { name })
  const explanation = explainSendError({ error, signed, account, parentAccount, urls })
  expect(explanation.error).toMatchObject(expected)
})

it.each([
  ['NetworkDown', true],
  ['TypeError', true],
  ['TalisoAPI4xx', false],
])('after %s the payment may be on its way: %s', (name, maybeSent) => {
  const error = Object.assign(new Error(), { name })
  const explanation = explainSendError({ error, signed: true, account, parentAccount, urls })
  expect(explanation).toMatchObject({ maybeSent })
})

it.each([
  ['too late', true],
  ['nonce too low', false],
])('what was signed is signed again after "%s": %s', (message, canRetry) => {
  const failure = { error: new Error(message), signed: true, account, parentAccount }
  expect(canRetrySending(failure)).toBe(canRetry)
})

it('a web page in place of the service’s answer is no end: the user may sign in to the Wi-Fi', () => {
  const error = new UnexpectedHttpAnswer()
  expect(canRetrySending({ error, signed: false, account, parentAccount })).toBe(true)
})
