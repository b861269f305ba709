import { of } from 'rxjs'
import { afterEach, expect, test, vi } from 'vitest'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import {
  makeTestAccount,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { listKnownAccounts } from '../known-accounts.ts'
import { fetchNetworkFeeContext } from './network-fee-context.ts'
import { getQuoteErrors, getVersionIncompatibilityError } from './quote-errors.ts'
import { formatQuoteAmount, sortQuotesByNetValue } from './quote-format.ts'
import { resolveQuoteRequest } from './quote-request.ts'

const bridge = vi.hoisted(() => ({ current: {} as object }))
vi.mock('#core/bridges/bridge-lookup.ts', () => ({ getAccountBridge: async () => bridge.current }))
afterEach(() => vi.restoreAllMocks())

const limits = (parameter: object) => ({ code: 'amount_off_limits', parameter })
test.each([
  [1, '5', [limits({ minAmount: 10 })], []],
  [0, '5', [{ code: 'failed_to_get_quote_error' }], [{ code: 'noQuotes' }]],
  [
    0,
    '5',
    [
      limits({ minAmount: '20' }),
      limits({ minAmount: 10 }),
      limits({ minAmount: 5, maxAmount: 3 }),
    ],
    [
      { code: 'noQuotes' },
      { code: 'amountTooLow', minAmount: 5 },
      { code: 'amountTooHigh', maxAmount: 3 },
    ],
  ],
] as [number, string, object[], object[]][])(
  '%i quotes for %s',
  (successfulQuotesCount, amountFrom, errors, expected) => {
    const providerErrors = errors as Parameters<typeof getQuoteErrors>[0]['providerErrors']
    expect(getQuoteErrors({ successfulQuotesCount, amountFrom, providerErrors })).toEqual(expected)
  },
)

test.each([
  ['2.100.0', 'ethereum/erc20/x', undefined],
  ['2.98.0', 'ethereum/erc20/x', 'ethereum/erc20/x'],
  ['2.98.0', 'ethereum', undefined],
  ['nonsense', 'ethereum/erc20/x', undefined],
])('version %s and %s', (version, sendCurrencyId, currencyId) => {
  const rules = [{ id: 'ethereum', token: 'only', zvk: '2.99.0', zvj: '3.99.0' } as const]
  const asked = { appVersion: { platform: 'zvk', version } as const, sendCurrencyId }
  const error = getVersionIncompatibilityError({ ...asked, receiveCurrencyId: 'bitcoin' }, rules)
  expect(error && 'currencyId' in error ? error.currencyId : undefined).toBe(currencyId)
})

test('what the user gets in the end decides the order', () => {
  const quote = (provider: string, receiveAmount: number, gwei: number) => ({
    provider,
    quoteDetails: {
      receiveAmount,
      estimatedNetworkFee: { currencyId: 'ethereum', amount: gwei * 1e9 },
    },
  })
  const quotes = [quote('dear', 101, 2_000_000), quote('cheap', 100, 0), quote('same', 100, 0)]
  const spotPrices = { ethereum: 3000 }
  const o = { spotPrices, receiveCurrencyId: 'x', feeCurrencyMagnitude: 18 }
  const sorted = sortQuotesByNetValue(quotes, o).map(({ provider }) => provider)
  expect(sorted).toEqual(['cheap', 'same', 'dear'])
})

test.each([
  ['de', 1234567.891, '1.234.567,89'],
  ['en', '0.005', '0.01'],
  ['no_such!', '1000', '1,000'],
  ['en', 'abc', ''],
  ['en', null, ''],
])('%s writes %s as %s', (locale, value, numberValue) => {
  const formatted = formatQuoteAmount(value, { locale, numberOfDecimals: 2, suffix: 'ETH' })
  const withSuffix = numberValue && `${numberValue}\u00a0ETH`
  expect(formatted).toEqual({ numberValue, withPrefix: numberValue, withSuffix })
})

const parent = makeTestAccount('0xme', { spendableBalance: new BigNumber('2e18') })
const token = makeTestTokenAccount(parent, { spendableBalance: new BigNumber(5_000_000) })
const accounts = listKnownAccounts([{ ...parent, subAccounts: [token] }])
const idOf = (account: AccountLike) => getAccountAlias(account.id)

test('a request names accounts, and the wallet fills in the rest', () => {
  const request = { sendAccountId: idOf(token), receiveAccountId: idOf(parent), amount: 1 }
  expect(resolveQuoteRequest(request, accounts)).toEqual({
    ...request,
    sendCurrencyId: testToken.id,
    receiveCurrencyId: 'ethereum',
    sendAddress: '0xme',
    receiveAddress: '0xme',
    networkFeesCurrencyId: 'ethereum',
  })
  expect(resolveQuoteRequest({ ...request, sendAccountId: parent.id }, accounts)).toBeUndefined()
})

test.each([
  [token, '1', 900_000],
  [token, '100', 4_500_000],
  [token, undefined, 500_000],
  [parent, '1', 9e17],
])('fees are estimated for a part of the money', async (account, amountFrom, amount) => {
  const prepareTransaction = vi.fn(async (_: unknown, transaction: TransactionCommon) => ({
    ...transaction,
    gasLimit: new BigNumber(21000),
  }))
  bridge.current = {
    createTransaction: () => ({ family: 'evm' }),
    updateTransaction: (transaction: object, patch: object) => ({ ...transaction, ...patch }),
    getEstimationRecipient: () => '0xsomeone',
    getTransactionStatus: async () => ({ estimatedFees: new BigNumber(7) }),
    sync: () => of(),
    prepareTransaction,
  }
  const request = { fromAccountId: idOf(account), accounts, amountFrom }
  expect(await fetchNetworkFeeContext(request)).toMatchObject({
    defaultGasLimit: '21000',
    estimatedFeesAtomic: new BigNumber(7),
    feeCurrencyId: 'ethereum',
    feeCurrencyMagnitude: 18,
  })
  expect(prepareTransaction.mock.lastCall?.[1].amount.toNumber()).toBe(amount)
  prepareTransaction.mockRejectedValue(new Error('no node'))
  expect(await fetchNetworkFeeContext(request)).toBeNull()
})
