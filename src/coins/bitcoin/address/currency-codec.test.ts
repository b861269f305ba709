import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { describe, expect, test } from 'vitest'
import { encodeAddress } from './address-forms.ts'
import { addressFromOutputScript, cryptoFactory } from './currency-codec.ts'
import { currencyNetworks } from './currency-networks.ts'
import { getEstimationRecipient } from './estimation-recipients.ts'
import { getKeyDestination } from './key-destination.ts'
import { validateAddress } from './validate-address.ts'
import { WalletDerivationMode } from './wallet-derivation-mode.ts'

const { LEGACY, SEGWIT, NATIVE_SEGWIT, TAPROOT } = WalletDerivationMode

// The accounts of the test vectors of BIP 49, 84 and 86.
const bip49 =
  'upub5EFU65HtV5TeiSHmZZm7FUffBGy8UKeqp7vw43jYbvZPpoVsgU93oac7Wk3u6moKegAEWtGNF8DehrnHtv21XXEMYRUocHqguyjknFHYfgY'
const bip84 =
  'zpub6rFR7y4Q2AijBEqTUquhVz398htDFrtymD9xYYfG1m4wAcvPhXNfE3EfH1r1ADqtfSdVCToUG868RvUUkgDKf31mGDtKsAYz2oz2AGutZYs'
const bip86 =
  'xpub6BgBgsespWvERF3LHQu6CnqdvfEvtMcQjYrcRzx53QJjSxarj2afYWcLteoGVky7D3UKDP9QyrLprQ3VCECoY49yfdDEHGCtMMj92pReUsQ'

test.each([
  ['bitcoin_testnet', SEGWIT, bip49, 0, 0, '2Mww8dCYPUpKHofjgcXcBCEGmniw9CoaiD2'],
  ['bitcoin', NATIVE_SEGWIT, bip84, 0, 0, 'bc1qcr8te4kr609gcawutmrza0j4xv80jy8z306fyu'],
  ['bitcoin', NATIVE_SEGWIT, bip84, 0, 1, 'bc1qnjg0jd8228aq7egyzacy8cys3knf9xvrerkf9g'],
  ['bitcoin', NATIVE_SEGWIT, bip84, 1, 0, 'bc1q8c6fshw2dlwun7ekn9qwf37cu2rn755upcp6el'],
  [
    'bitcoin',
    TAPROOT,
    bip86,
    0,
    0,
    'bc1p5cyxnuxmeuwuvkwfem96lqzszd02n6xdcjrs20cac6yqjjwudpxqkedrcr',
  ],
  [
    'bitcoin',
    TAPROOT,
    bip86,
    0,
    1,
    'bc1p4qhjn9zdvkux4e44uhx8tc55attvtyu358kutcqkudyccelu0was9fqzwh',
  ],
  [
    'bitcoin',
    TAPROOT,
    bip86,
    1,
    0,
    'bc1p3qkhfews2uk44qtvauqyr2ttdsw7svhkl9nkm9s9c3x4ax5h60wqwruhk7',
  ],
])('%s, %s: derives from %s the address %i/%i', async (id, mode, xpub, branch, index, address) => {
  expect(await cryptoFactory(id).getAddress(mode, xpub, branch, index)).toBe(address)
})

// The first key of the account of BIP 84 on the other chains, as other libraries write it.
const keyHash = 'c0cebcd6c3d3ca8c75dc5ec62ebe55330ef910e2'
const toKeyHash = `76a914${keyHash}88ac`
const toWitness = `0014${keyHash}`
const toWrappedWitness = 'a914a6b5888fddc8fa193dd353d10e5cd5a8eeab064e87'
const horizenBlock = '209ec9845acb02fab24e1c0368b3b517c1a4488fba97f0e3459ac053ea0100000003c01f02b4'

test.each([
  ['bitcoin_testnet', LEGACY, 'my6RhGaMEf8v9yyQKqiuUYniJLfyU4gzqe', toKeyHash],
  ['bitcoin_regtest', NATIVE_SEGWIT, 'bcrt1qcr8te4kr609gcawutmrza0j4xv80jy8zeqchgx', toWitness],
  ['bitcoin_cash', LEGACY, 'bitcoincash:qrqva0xkc0fu4rr4m30vvt4725esa7gsug52ypqews', toKeyHash],
  ['bitcoin_gold', LEGACY, 'GbRPpLpKQVJxTLo5YDQe5PvHMWs7dPReAC', toKeyHash],
  ['bitcoin_gold', SEGWIT, 'AWyMHWN46VS2NXGCBB4KxEHnVocd6j61Wz', toWrappedWitness],
  ['litecoin', SEGWIT, 'MP6dsSQqGMwgTE2XqW3w3ce2VRa6J27zqw', toWrappedWitness],
  ['litecoin', NATIVE_SEGWIT, 'ltc1qcr8te4kr609gcawutmrza0j4xv80jy8z4nqduv', toWitness],
  ['digibyte', SEGWIT, 'ScVUfrHaVhy55rqf9xP5MFBFfyvMVopBEd', toWrappedWitness],
  ['digibyte', NATIVE_SEGWIT, 'dgb1qcr8te4kr609gcawutmrza0j4xv80jy8zx573uj', toWitness],
  ['qtum', LEGACY, 'QeBTWWn5c6aUp1ap2c51muN1wc1yso6Dh2', toKeyHash],
  ['dash', LEGACY, 'XtGKEU9GPLvFXp6NUA4kWAGBGgexe96hBy', toKeyHash],
  ['dogecoin', LEGACY, 'DNiZwUS1j3bwusgPLrk6CPjzKUoZuYsVYq', toKeyHash],
  ['komodo', LEGACY, 'RSrfUjNf2TWESsrz5Sjek9ubCcXsByMC4J', toKeyHash],
  ['zcash', LEGACY, 't1bT5QYuWPxVFyWYgYhZenSgJh1GMM6b26N', toKeyHash],
  ['zcash_testnet', LEGACY, 'tmTHpjPPunczm7kk8DRsPe7M4HzMArXctqE', toKeyHash],
  ['zcash_regtest', LEGACY, 't1bT5QYuWPxVFyWYgYhZenSgJh1GMM6b26N', toKeyHash],
  ['zencash', LEGACY, 'znifPPe7z5DDGyymKTaz2YwbvbqywwwMSR1', toKeyHash + horizenBlock],
])('%s, %s: writes, reads and pays %s', async (id, mode, address, script) => {
  const codec = cryptoFactory(id)
  expect(await codec.getAddress(mode, bip84, 0, 0)).toBe(address)
  expect(codec.validateAddress(address)).toBe(true)
  expect(bytesToHex(codec.toOutputScript(address))).toBe(script)
  expect(addressFromOutputScript(hexToBytes(script), codec)).toBe(address)
})

// From the test vectors of BIP 350.
describe('segwit addresses', () => {
  test.each([
    [
      'bitcoin',
      'BC1QW508D6QEJXTDG4Y5R3ZARVARY0C5XW7KV8F3T4',
      '0014751e76e8199196d454941c45d1b3a323f1433bd6',
    ],
    ['bitcoin', 'BC1SW50QGDZ25J', '6002751e'],
    ['bitcoin', 'bc1zw508d6qejxtdg4y5r3zarvaryvaxxpcs', '5210751e76e8199196d454941c45d1b3a323'],
    [
      'bitcoin_testnet',
      'tb1qqqqqp399et2xygdj5xreqhjjvcmzhxw4aywxecjdzew6hylgvsesrxh6hy',
      '0020000000c4a5cad46221b2a187905e5266362b99d5e91c6ce24d165dab93e86433',
    ],
    [
      'bitcoin_testnet',
      'tb1pqqqqp399et2xygdj5xreqhjjvcmzhxw4aywxecjdzew6hylgvsesf3hn0c',
      '5120000000c4a5cad46221b2a187905e5266362b99d5e91c6ce24d165dab93e86433',
    ],
  ])('%s: %s is paid', (id, address, script) => {
    const codec = cryptoFactory(id)
    expect(bytesToHex(codec.toOutputScript(address))).toBe(script)
    expect(addressFromOutputScript(hexToBytes(script), codec)).toBe(address.toLowerCase())
  })

  test.each([
    ['another chain', 'tc1p0xlxvlhemja6c4dqv22uapctqupfhlxm9h8z3k2e72q4k9hcz7vq5zuyut'],
    ['version 1 as bech32', 'bc1p0xlxvlhemja6c4dqv22uapctqupfhlxm9h8z3k2e72q4k9hcz7vqh2y7hd'],
    ['version 0 as bech32m', 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kemeawh'],
    ['a wrong letter', 'bc1p38j9r5y49hruaue7wxjce0updqjuyyx0kh56v8s25huc6995vvpql3jow4'],
    ['version 17', 'BC130XLXVLHEMJA6C4DQV22UAPCTQUPFHLXM9H8Z3K2E72Q4K9HCZ7VQ7ZWS8R'],
    ['1 byte', 'bc1pw5dgrnzv'],
    ['41 bytes', 'bc1p0xlxvlhemja6c4dqv22uapctqupfhlxm9h8z3k2e72q4k9hcz7v8n0nx0muaewav253zgeav'],
    ['version 0 with 16 bytes', 'BC1QR508D6QEJXTDG4Y5R3ZARVARYV98GJ9P'],
    ['padding', 'bc1p0xlxvlhemja6c4dqv22uapctqupfhlxm9h8z3k2e72q4k9hcz7v07qwwzcrf'],
    ['nothing in it', 'bc1gmk9yu'],
  ])('%s is refused', (_why, address) => {
    const codec = cryptoFactory('bitcoin')
    expect(codec.validateAddress(address)).toBe(false)
    expect(() => codec.toOutputScript(address)).toThrow('InvalidAddress')
  })
})

test('Bitcoin Cash is paid on old addresses, and on new ones without prefix or in capitals', () => {
  const codec = cryptoFactory('bitcoin_cash')
  for (const address of [
    '1JaUQDVNRdhfNsVncGkXedaPSM5Gc54Hso',
    'qrqva0xkc0fu4rr4m30vvt4725esa7gsug52ypqews',
    'BITCOINCASH:QRQVA0XKC0FU4RR4M30VVT4725ESA7GSUG52YPQEWS',
  ]) {
    expect(bytesToHex(codec.toOutputScript(address))).toBe(toKeyHash)
  }
  const toScript = 'bitcoincash:prqva0xkc0fu4rr4m30vvt4725esa7gsugr0ew864d'
  expect(bytesToHex(codec.toOutputScript(toScript))).toBe(`a914${keyHash}87`)
  expect(codec.validateAddress(toScript.replace('d', 'p'))).toBe(false)
})

test('Decred hashes with BLAKE-256, and its addresses for other keys cannot be paid', async () => {
  const codec = cryptoFactory('decred')
  const scripts = {
    DsUZxxoHJSty8DCfwfartwTYbuhmVct7tJu: '76a9142789d58cfa0957d206f025c2af056fc8a77cebb088ac',
    DcuQKx8BES9wU7C6Q5VmLBjw436r27hayjS: 'a914f0b4e85100aee1a996f22915eb3c3f764d53779a87',
  }
  for (const [address, script] of Object.entries(scripts)) {
    expect(bytesToHex(codec.toOutputScript(address))).toBe(script)
    expect(addressFromOutputScript(hexToBytes(script), codec)).toBe(address)
  }
  const publicKey = hexToBytes('028f53838b7639563f27c94845549a41e5146bcd52e7fef0ea6da143a02b0fe2ed')
  const destination = await getKeyDestination(publicKey, LEGACY, codec.network)
  expect(encodeAddress(destination, codec.network)).toBe('DsT4FDqBKYG1Xr8aGrT1rKP3kiv6TZ5K5th')
  // Keys of Ed25519: a payment to their hash in the usual script would be lost.
  const foreign = 'Dej3HWUPYjxdTzpyERsq5mdb1jW1CFMprxx'
  expect(codec.validateAddress(foreign)).toBe(true)
  expect(() => codec.toOutputScript(foreign)).toThrow('InvalidAddress')
  expect(codec.validateAddress(foreign.replace('j3', '3j'))).toBe(false)
})

test.each([
  [75, '6a4b'],
  [76, '6a4c4c'],
  [83, '6a4c53'],
])('%i bytes of data follow %s', (size, start) => {
  const script = cryptoFactory('bitcoin').toOpReturnOutputScript(new Uint8Array(size).fill(0xab))
  expect(bytesToHex(script)).toBe(start + 'ab'.repeat(size))
})

test('what a currency cannot do is said so', async () => {
  const { getAddress, toOpReturnOutputScript } = cryptoFactory('litecoin')
  await expect(getAddress(TAPROOT, bip84, 0, 0)).rejects.toThrow('Litecoin has no Taproot')
  await expect(getAddress(LEGACY, `${bip84}x`, 0, 0)).rejects.toThrow('InvalidXpub')
  const tooMuch = new Uint8Array(84)
  expect(() => toOpReturnOutputScript(tooMuch)).toThrow('OpReturnDataSizeLimit')
  expect(() => cryptoFactory('constructor')).toThrow("Currency constructor doesn't exist!")
})

test('the bridge learns of addresses of other chains, and of a missing currency', async () => {
  const address = 'LcoRfRoCWHwidgBwnQjpvee9eZSYkqKJ7c'
  expect(await validateAddress(address, { currencyId: 'litecoin' })).toBe(true)
  expect(await validateAddress(address, { currencyId: 'bitcoin' })).toBe(false)
  expect(await validateAddress(address, { currencyId: 'ripple' })).toBe(false)
  await expect(validateAddress(address, {})).rejects.toThrow('Missing currency parameter')
})

test('fees are estimated with addresses that can be paid', () => {
  const withoutRecipient = /zcash|regtest/
  const ids = Object.keys(currencyNetworks).filter(id => !withoutRecipient.test(id))
  for (const id of ids) {
    expect(cryptoFactory(id).toOutputScript(getEstimationRecipient(id))).toBeDefined()
  }
  expect(() => getEstimationRecipient('zcash')).toThrow('No estimation recipient for zcash')
})
