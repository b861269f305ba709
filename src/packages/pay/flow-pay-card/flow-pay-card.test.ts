import { expect, test } from 'vitest'
import { cardTransactionSchema } from '#packages/pay/card-api/card-protocol.ts'
import { listSampleTransactions } from '#packages/pay/card-api/samples/sample-transactions.ts'
import {
  listInternalWallets,
  listLinkedWallets,
} from '#packages/pay/card-api/samples/sample-wallets.ts'
import { formatCardFiatAmount, formatFundingSummary, getMerchantName } from './card-amounts.ts'
import { formatCardDayLabel, groupByCardDay } from './card-dates.ts'
import { joinCardWallets, reorderCardWallets } from './card-wallets.ts'
import { buildHostedUrl } from './hosted-url.ts'

const write = (value: string, currency: string) => `${value} ${currency.toUpperCase()}`

test('amounts tell what was taken, and what paid for it', () => {
  const lines = listSampleTransactions().map(sample => {
    const transaction = cardTransactionSchema.parse(sample)
    const paidWith = formatFundingSummary(transaction, count => `${count} assets`, write)
    return [transaction.mccCategory, formatCardFiatAmount(transaction, write), paidWith]
  })
  expect(lines).toContainEqual(['MISC', '-0.79 EUR', '-0.104201 USDC'])
  expect(lines).toContainEqual(['TRAVEL', '-349.90 EUR', '3 assets'])
  expect(lines).toContainEqual(['ATM', '100.00 EUR', undefined])
})

test.each([
  ['SHOP, CITY', 'SHOP'],
  ['SHOP, 2nd floor, CITY', 'SHOP, 2nd floor'],
  ['SHOP', 'SHOP'],
  [', CITY', ', CITY'],
])('%j is at %j', (place, name) => expect(getMerchantName(place)).toBe(name))

test('payments stand below their day', () => {
  const dates = ['2026-03-01T09:00', '2026-03-01T00:00', '2026-02-28T23:59', 'soon', 'later']
  const groups = groupByCardDay(dates.map(dateTime => ({ dateTime })))
  const now = new Date('2026-03-01T00:01')
  const labels = groups.map(({ day }) => formatCardDayLabel(day, key => key, String, now))
  expect(labels).toEqual(['today', 'yesterday', 'unknownDate'])
  expect(groups.map(({ items }) => items.length)).toEqual([2, 1, 2])
})

test('a new order is saved for all wallets or for none', () => {
  const internal = listInternalWallets(true)
  const wallets = joinCardWallets(listLinkedWallets().reverse(), internal)
  expect(wallets.map(({ currency }) => currency)).toEqual(['usdc', 'btc', 'sol'])
  const [usdc, btc, sol] = wallets.map(({ addressId }) => addressId)
  expect(reorderCardWallets(wallets, wallets[2]?.id ?? '', 0)).toEqual([
    { addressId: sol, priority: 0 },
    { addressId: usdc, priority: 1 },
    { addressId: btc, priority: 2 },
  ])
  const partly = joinCardWallets(listLinkedWallets(), internal.slice(1))
  const missing = { isComplete: false, balance: undefined, addressId: undefined }
  expect(partly[0]).toMatchObject(missing)
  expect(reorderCardWallets(partly, partly[2]?.id ?? '', 0)).toBeUndefined()
})

test('hosted pages stay with the issuer', () => {
  expect(buildHostedUrl('https://a.test/app/', 'pin?x=1')).toBe('https://a.test/app/pin?x=1')
  expect(buildHostedUrl('https://a.test:8443/app/', '/pin')).toBe('https://a.test:8443/pin')
  expect(buildHostedUrl('http://127.0.0.1:80/card/', 'pin')).toBe('http://127.0.0.1/card/pin')
  expect(() => buildHostedUrl('', 'pin')).toThrow('no base URL')
  expect(() => buildHostedUrl('http://a.test', 'pin')).toThrow('must be https, got "http:"')
  for (const path of ['https://b.test/pin', '//b.test/pin', 'https://a.test:8443/pin'])
    expect(() => buildHostedUrl('https://a.test', path)).toThrow('must stay on https://a.test')
})
