import { afterEach, expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { getEnvDefault, setEnv } from '#core/env/env.ts'
import { type BitcoinAccount, getBitcoinWalletAccount, type WalletAccount } from './account.ts'
import { formatAccountSpecifics, formatInputLine } from './account-text.ts'
import { derivationModeFromScript } from './address/wallet-derivation-mode.ts'
import type { BitcoinOutput } from './transaction-ends.ts'

afterEach(() => setEnv('DEBUG_UTXO_DISPLAY', getEnvDefault('DEBUG_UTXO_DISPLAY')))

const output = (satoshis: number, fields: Partial<BitcoinOutput> = {}): BitcoinOutput => ({
  hash: 'ab',
  outputIndex: 1,
  address: 'bc1q',
  value: new BigNumber(satoshis),
  rbf: false,
  isChange: false,
  ...fields,
})
const makeAccount = (bitcoinResources?: BitcoinAccount['bitcoinResources']): BitcoinAccount => ({
  ...makeTestAccount('xpub', { currency: getCryptoCurrencyById('bitcoin') }),
  bitcoinResources,
})

test('logs show the largest outputs first, down to the last satoshi', () => {
  setEnv('DEBUG_UTXO_DISPLAY', 2)
  const largest = output(123_456_789, { blockHeight: 90, isChange: true })
  const utxos = [output(1), largest, output(546, { rbf: true })]
  expect(formatAccountSpecifics(makeAccount({ utxos }))).toBe(`
3 UTXOs
1.23456789   bc1q (change) ab @1 (10)
0.00000546   bc1q rbf ab @1 (0)
...`)
  expect(formatAccountSpecifics(makeAccount())).toBe('')
  expect(formatInputLine(makeAccount(), { previousOutputIndex: 0 })).toBe(`${' '.repeat(14)}@0`)
})

test('accounts of older versions have to be synchronised before they can be used', () => {
  const walletAccount = {} as WalletAccount
  const account = makeAccount({ utxos: [], walletAccount })
  expect(getBitcoinWalletAccount(account)).toBe(walletAccount)
  for (const older of [makeAccount(), { ...account, id: 'brenvax:1:bitcoin:xpub:' }]) {
    expect(() => getBitcoinWalletAccount(older)).toThrow('AccountNeedResync')
  }
})

test('a script must have the length of its kind', () => {
  const script = Uint8Array.of(0x76, 0xa9, ...new Uint8Array(23))
  expect(derivationModeFromScript(script)).toBe('Legacy')
  expect(() => derivationModeFromScript(script.slice(1))).toThrow('unsupported sender address type')
})
