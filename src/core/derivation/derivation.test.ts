import { bytesToHex } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getDerivationModes, getNewAccountModes, getTagDerivationMode } from './derivation-modes.ts'
import { serializeDerivationPath, splitDerivationPath } from './derivation-path.ts'
import { getAccountPath } from './derivation-schemes.ts'

/** From the standards and wallets that fixed them, for the third account. */
test.each([
  ['bitcoin', '', "44'/0'/2'/0/0"],
  ['bitcoin', 'segwit', "49'/0'/2'/0/0"],
  ['bitcoin', 'native_segwit', "84'/0'/2'/0/0"],
  ['bitcoin', 'taproot', "86'/0'/2'/0/0"],
  ['bitcoin_testnet', 'native_segwit', "84'/1'/2'/0/0"],
  ['arbitrum', '', "44'/60'/2'/0/0"],
  ['ethereum', 'ethM', "44'/60'/0'/2"],
  ['ethereum_classic', 'etcM', "44'/60'/160720'/0'/2"],
  ['ripple', 'rip', "44'/144'/0'/2'"],
  ['stellar', '', "44'/148'/2'"],
  ['cardano', '', "1852'/1815'/2'/0/0"],
  ['aptos', '', "44'/637'/2'/0'/0'"],
  ['ton', '', "44'/607'/0'/0'/2'/0'"],
  ['near', '', "44'/397'/0'/0'/2'"],
  ['tezos', 'tezosSecp256k1', "44'/1729'/2'/0'"],
  ['hedera', 'hederaBip44', "44'/3030'/0'/0'/0'"],
])('%s "%s" accounts lie at %s', (currencyId, mode, path) => {
  const currency = getCryptoCurrencyById(currencyId)
  expect(getDerivationModes(currency)).toContain(mode)
  expect(getAccountPath(currency, mode, 2)).toBe(path)
})

test('a path travels to the device as a count and 32-bit levels', () => {
  expect(bytesToHex(serializeDerivationPath("44'/60'/0'/0/7"))).toBe(
    '058000002c8000003c800000000000000000000007',
  )
  expect(splitDerivationPath('')).toEqual([])
  for (const wrong of ["44'/x", 'm/0', '1//2', '2147483648']) {
    expect(() => splitDerivationPath(wrong)).toThrow('invalid number provided')
  }
})

test('new accounts get the preferred mode, which has no tag', () => {
  const bitcoin = getCryptoCurrencyById('bitcoin')
  expect(getNewAccountModes(bitcoin)).toEqual(['native_segwit', 'taproot', 'segwit', ''])
  expect(getTagDerivationMode(bitcoin, 'native_segwit')).toBeUndefined()
  expect(getTagDerivationMode(bitcoin, 'taproot')).toBe('taproot')
  expect(getNewAccountModes(getCryptoCurrencyById('ethereum'))).toEqual([''])
})
