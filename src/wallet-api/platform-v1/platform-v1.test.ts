// @vitest-environment jsdom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { xrpFamily } from '#coins/xrp/family.ts'
import { getAccountAlias } from '#core/accounts/account-alias.ts'
import {
  makeTestAccount,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { openTestApp } from '../testing/test-app.ts'
import { testManifest } from '../testing/test-manifest.ts'
import type { WalletApiUiHooks } from '../types/ui-hooks.ts'
import {
  checkPlatformCompleteExchange,
  checkPlatformSignMessage,
  checkPlatformSignTransaction,
  type PlatformContext,
} from './platform-checks.ts'
import { PlatformTrackingEvents } from './platform-tracking.ts'
import { toPlatformAccount, toPlatformCurrency } from './platform-values.ts'

const ripple = makeTestAccount('rSender', { currency: getCryptoCurrencyById('ripple') })
const ether = makeTestAccount('0xSender')
const token = makeTestTokenAccount(ether, { balance: new BigNumber(7) })
ether.subAccounts = [token]
const [rippleId, tokenId] = [ripple, token].map(({ id }) => getAccountAlias(id)) as [string, string]

const track = vi.fn()
const context: PlatformContext = {
  manifest: testManifest,
  accounts: [ripple, ether],
  tracking: PlatformTrackingEvents(track),
}
const payment = { family: 'ripple', amount: '1000', recipient: 'rReceiver' }
const never = () => {
  throw new Error('the user was asked')
}
const bytes = { binaryPayload: Uint8Array.of(1), signature: Uint8Array.of(2) }
const sale = {
  ...bytes,
  provider: 'a',
  feesStrategy: 'medium',
  exchangeType: 1,
  transaction: payment,
} as const

beforeAll(() => registerCoinModules([xrpFamily]))
beforeEach(() => void track.mockClear())
const events = () => track.mock.calls.map(([event]) => event)

test('accounts and currencies have their older forms', () => {
  expect(toPlatformAccount({}, token, ether)).toMatchObject({
    id: tokenId,
    currency: testToken.id,
    balance: token.balance,
    name: expect.stringMatching(/ \(.+\)$/),
  })
  expect(() => toPlatformAccount({}, token)).toThrow("No 'parentAccount' account provided")
  expect(toPlatformCurrency(ether.currency)).toMatchObject({ family: 'ethereum' })
  expect(toPlatformCurrency({ ...testToken, tokenType: 'trc20' })).toMatchObject({
    standard: 'ERC20',
    parent: 'ethereum',
    contract: testToken.contractAddress,
  })
})

test('a payment and a sale reach the user as the wallet has them', async () => {
  const sign = vi.fn(() => 'signed')
  expect(await checkPlatformSignTransaction(context, rippleId, payment, sign)).toBe('signed')
  expect(sign).toHaveBeenCalledWith(
    ripple,
    undefined,
    expect.objectContaining({ kovaTx: expect.objectContaining({ family: 'xrp' }) }),
  )
  const sell = vi.fn(() => 'sold')
  const request = { ...sale, fromAccountId: rippleId }
  expect(await checkPlatformCompleteExchange(context, request, sell)).toBe('sold')
  expect(sell.mock.lastCall).toMatchObject([
    { exchange: { fromAccount: ripple }, transaction: { recipient: 'rReceiver' }, ...bytes },
  ])
})

test('an app has a sale completed as it began it', async () => {
  const completeExchangeDialog = vi.fn<NonNullable<WalletApiUiHooks['completeExchangeDialog']>>(
    ({ onSuccess }) => onSuccess('HASH'),
  )
  const app = openTestApp({
    accounts: [ripple],
    manifest: { apiVersion: '^1.0.0', permissions: ['completeExchange'] },
    uiHooks: { completeExchangeDialog },
  })
  const request = { ...sale, fromAccountId: rippleId, binaryPayload: '01', signature: '02' }
  expect(await app.ask('completeExchange', request)).toBe('HASH')
  expect(completeExchangeDialog.mock.lastCall?.[0]).toMatchObject({
    ...bytes,
    transaction: { recipient: 'rReceiver' },
  })
})

test.each([
  [
    () => checkPlatformSignTransaction(context, rippleId, undefined, never),
    'Transaction required',
    ['Platform SignTransaction', 'Platform SignTransaction Fail'],
  ],
  [
    () => checkPlatformSignTransaction(context, tokenId, payment, never),
    'Account and transaction must be from the same family',
    ['Platform SignTransaction'],
  ],
  [
    () => checkPlatformSignTransaction(context, ripple.id, payment, never),
    'Account required',
    ['Platform SignTransaction', 'Platform SignTransaction Fail'],
  ],
  [
    () => checkPlatformSignMessage(context, tokenId, 'Hello', never),
    'account provided should be the main one',
    ['Platform sign message requested', 'Platform sign message fail'],
  ],
  [
    () =>
      checkPlatformCompleteExchange(
        context,
        { ...sale, exchangeType: 0, fromAccountId: rippleId },
        never,
      ),
    'Account required',
    ['Platform complete Exchange requested'],
  ],
])('a request is refused and reported: %#', async (ask, message, reported) => {
  await expect(ask()).rejects.toThrow(message)
  expect(events()).toEqual(reported)
})
