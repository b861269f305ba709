import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { Account, TokenAccount } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { encodeAccountId } from './account-id.ts'
import { makeEmptyTokenAccount } from './token-accounts.ts'

// Small accounts for tests.

export const testToken: TokenCurrency = {
  type: 'TokenCurrency',
  id: 'ethereum/erc20/test_token-1',
  name: 'Test token',
  ticker: 'TEST',
  units: [{ name: 'Test', code: 'TEST', magnitude: 6 }],
  contractAddress: '0x00000000000000000000000000000000000000aa',
  parentCurrencyId: 'ethereum',
  tokenType: 'erc20',
}

export function makeTestAccount(address: string, fields: Partial<Account> = {}): Account {
  const currency = fields.currency ?? getCryptoCurrencyById('ethereum')
  return {
    type: 'Account',
    id: encodeAccountId({
      type: 'js',
      version: '2',
      currencyId: currency.id,
      xpubOrAddress: address,
      derivationMode: '',
    }),
    seedIdentifier: address,
    derivationMode: '',
    index: 0,
    freshAddress: address,
    freshAddressPath: "44'/60'/0'/0/0",
    used: true,
    currency,
    blockHeight: 100,
    lastSyncDate: new Date(0),
    creationDate: new Date(0),
    balance: new BigNumber(0),
    spendableBalance: new BigNumber(0),
    operationsCount: fields.operations?.length ?? 0,
    operations: [],
    pendingOperations: [],
    balanceHistoryCache: {
      HOUR: { latestDate: null, balances: [] },
      DAY: { latestDate: null, balances: [] },
      WEEK: { latestDate: null, balances: [] },
    },
    swapHistory: [],
    ...fields,
  }
}

export function makeTestTokenAccount(
  parent: Account,
  fields: Partial<TokenAccount> = {},
): TokenAccount {
  return { ...makeEmptyTokenAccount(parent, fields.token ?? testToken), ...fields }
}

export function makeTestOperation(accountId: string, fields: Partial<Operation> = {}): Operation {
  const { hash = 'hash', type = 'OUT' } = fields
  return {
    id: `${accountId}-${hash}-${type}`,
    hash,
    type,
    accountId,
    date: new Date(0),
    value: new BigNumber(10),
    fee: new BigNumber(1),
    senders: [],
    recipients: [],
    blockHeight: null,
    blockHash: null,
    extra: {},
    ...fields,
  }
}
