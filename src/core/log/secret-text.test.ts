import { expect, test } from 'vitest'
import { isAddressBegun, isPhraseBegun, looksLikeSecret } from './secret-text.ts'

const base58 = (length: number) => 'Ab3'.repeat(length).slice(0, length)

const phrase = 'legal winner thank year wave sausage worth useful legal winner thank yellow'

test.each([
  ['my PIN code is 123456', true],
  ['pin=1234', true],
  ['pin 123456789', false],
  ['the spin 1234', false],
  ['password : x', true],
  ['The password is "x".', false],
  ['the passphrase is correct horse', true],
  ['private key: x', false],
  ['private key: 5Kb8', true],
  ['private key:5Kb8', false],
  [`0x${'aF'.repeat(32)}`, true],
  ['a'.repeat(63), false],
  [`${'0'.repeat(65)}`, false],
  [`zprv${base58(10)}`, true],
  [`K${base58(51)}`, true],
  [`AViewKey1${base58(44)}`, true],
  ['-----begin EC private key-----', true],
  [base58(79), false],
  [base58(80), true],
  [`My words: ${phrase}.`, true],
  [phrase.toUpperCase().replaceAll(' ', '\n'), true],
  [phrase.replace(/\w+/g, word => `_1.${word}`), true],
  [JSON.stringify({ body: phrase.replaceAll(' ', '\n') }), true],
  [phrase.replace(' yellow', ''), false],
  [phrase.replace('useful', 'usefully'), false],
  ['The device shows a black screen after I plug it in, version 2.2.3.', false],
])('%s: %j', (text, expected) => {
  expect(looksLikeSecret(text)).toBe(expected)
})

test.each([
  ['legal winner thank year wave', true],
  ['Legal, WINNER, thank, year, wav', false],
  ['1. legal 2. winner 3. thank 4. year 5. wave', true],
  ['Savings for a house and a car', false],
])('somebody enters their recovery phrase: %j', (text, expected) => {
  expect(isPhraseBegun(text)).toBe(expected)
})

test.each([
  ['0x52908', true],
  ['bc1qw508d6qej', true],
  ['UQCD39VS5jcptHL8vMjEX-zG', true],
  ['0.0.48', true],
  ['ethereum classic 2.0', false],
  ['0x', false],
  ['USDC.e', false],
  ['worldliberty', false],
])('somebody looks for an address: %j', (text, expected) => {
  expect(isAddressBegun(text)).toBe(expected)
})
