import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { BitcoinAccount, WalletAccount } from './account.ts'
import { type BitcoinAccountRaw, createAccountRawHooks } from './account-raw.ts'
import { type BitcoinTransaction, createTransaction } from './transaction.ts'
import type { BitcoinInput, BitcoinOutput } from './transaction-ends.ts'
import {
  fromTransactionRaw,
  fromTransactionStatusRaw,
  toTransactionRaw,
  toTransactionStatusRaw,
} from './transaction-raw.ts'

const store = <Raw>(raw: Raw): Raw => JSON.parse(JSON.stringify(raw))

const transaction: BitcoinTransaction = {
  ...createTransaction(),
  amount: new BigNumber('2100000000000000'),
  recipient: 'bc1qcr8te4kr609gcawutmrza0j4xv80jy8z306fyu',
  utxoStrategy: { strategy: 3, excludeUTXOs: [{ hash: 'ab', outputIndex: 1 }] },
  rbf: true,
  feePerByte: new BigNumber(13),
  networkInfo: {
    family: 'bitcoin',
    feeItems: {
      items: [{ key: '0', speed: 'fast', feePerByte: new BigNumber(13) }],
      defaultFeePerByte: new BigNumber(12),
    },
    relayFeePerByte: new BigNumber('0.1'),
  },
  opReturnData: Uint8Array.of(0, 255),
  replaceTxId: 'cd',
}

const unconfirmed: BitcoinOutput = {
  hash: 'ab',
  outputIndex: 0,
  value: new BigNumber(546),
  rbf: true,
  isChange: false,
}
const confirmed: BitcoinOutput = {
  hash: 'ef',
  outputIndex: 2,
  blockHeight: 90,
  address: 'bc1q',
  value: new BigNumber(7),
  rbf: false,
  isChange: true,
}

test('transactions come back from storage', () => {
  for (const one of [createTransaction(), transaction]) {
    expect(fromTransactionRaw(store(toTransactionRaw(one)))).toEqual(one)
  }
  const older = store(toTransactionRaw(transaction))
  delete older.networkInfo?.relayFeePerByte
  expect(fromTransactionRaw(older).networkInfo?.relayFeePerByte.toFixed()).toBe('0')
})

test('a status comes back from storage', () => {
  const coinbase: BitcoinInput = { previousOutputIndex: 0 }
  const status = {
    errors: {},
    warnings: {},
    txInputs: [coinbase],
    txOutputs: [unconfirmed, confirmed],
    amount: new BigNumber(1),
    estimatedFees: new BigNumber(2),
    totalSpent: new BigNumber(3),
    opReturnData: 'text',
    changeAddress: 'bc1q',
  }
  expect(fromTransactionStatusRaw(store(toTransactionStatusRaw(status)))).toEqual(status)
})

test('an account comes back from storage, with what the wallet engine keeps of it', () => {
  const walletAccount = { params: { index: 4 } } as WalletAccount
  const hooks = createAccountRawHooks({
    exportToSerializedAccountSync: ({ params }) => ({ number: params.index }),
    importFromSerializedAccountSync: ({ number }) =>
      number === 4 ? walletAccount : expect.unreachable(),
  })
  const bitcoinResources = { utxos: [unconfirmed, confirmed], walletAccount }
  const account: BitcoinAccount = { ...makeTestAccount('xpub'), bitcoinResources }
  const raw = {} as BitcoinAccountRaw
  hooks.assignToAccountRaw(account, raw)
  const restored: BitcoinAccount = makeTestAccount('xpub')
  hooks.assignFromAccountRaw(store(raw), restored)
  expect(restored).toEqual(account)
})
