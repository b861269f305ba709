import { expect, it } from 'vitest'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { explainSendError } from './explain-send-error.ts'

const parentAccount = makeTestAccount('0x1')
const account = makeTestTokenAccount(parentAccount)
const urls = {
  faq: 'faq',
  txBroadcastErrors: { badTxns: 'txns', blobsLimit: 'blobs', txnMempoolConflict: 'conflict' },
}

it.each([
  ['UserRefusedOnDevice', '', false, { name: 'UserRefusedOnDevice' }],
  ['Error', 'txn-mempool-conflict', true, { url: 'conflict', coin: 'TEST', network: 'Ethereum' }],
  ['TalisoAPI4xx', 'nonce too low', false, { name: 'UsedNonceError' }],
  ['TalisoAPI4xx', 'nonce too low', true, { name: 'TransactionBroadcastError', url: 'faq' }],
  ['Error', 'Invalid transaction: gas', true, { name: 'InvalidTransactionError' }],
])('%s "%s", signed: %s', (name, message, signed, expected) => {
  const error = Object.assign(new Error(message), { name })
  const explanation = explainSendError({ error, signed, account, parentAccount, urls })
  expect(explanation.error).toMatchObject(expected)
})

it.each([
  ['NetworkDown', true],
  ['TalisoAPI4xx', false],
])('after %s the payment may be on its way: %s', (name, maybeSent) => {
  const error = Object.assign(new Error(), { name })
  const explanation = explainSendError({ error, signed: true, account, parentAccount, urls })
  expect(explanation).toMatchObject({ maybeSent })
})
