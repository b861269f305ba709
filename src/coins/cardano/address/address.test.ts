import { Address, Bip32PrivateKey, ByronAddress } from '@emurgo/cardano-serialization-lib-nodejs'
import { ed25519 } from '@noble/curves/ed25519.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { mnemonicToEntropy } from '@scure/bip39'
import { wordlist } from '@scure/bip39/wordlists/english.js'
import { expect, test } from 'vitest'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { TEST_MNEMONIC } from '#sandbox/device/test-keys.ts'
import { cardanoKey } from '#sandbox/families/cardano/keys.ts'
import { derivePublicKey } from './account-key.ts'
import {
  getPaymentKeyOfAddress,
  isAddressOfNetwork,
  readAddress,
  writeAddress,
} from './address-text.ts'
import { formatCardanoPath, parseCardanoPath } from './path.ts'

const HARDENED = 0x80000000
const entropy = mnemonicToEntropy(TEST_MNEMONIC, wordlist)
const root = Bip32PrivateKey.from_bip39_entropy(entropy as never, new Uint8Array() as never)

test('keys are those of an independent library, in the wallet and on the device', () => {
  for (const [account, chain, index] of [
    [0, 0, 0],
    [0, 1, 22],
    [3, 2, 0],
    [7, 0, 1_000_000],
  ] as const) {
    const path = splitDerivationPath(formatCardanoPath({ account, chain, index }))
    const levels = [HARDENED + 1852, HARDENED + 1815, HARDENED + account]
    expect(path).toEqual([...levels, chain, index])
    const theirs = path
      .reduce((key, level) => key.derive(level), root)
      .to_public()
      .to_raw_key()
    const ours = cardanoKey(path)
    expect(bytesToHex(ours.publicKey)).toBe(theirs.to_hex())
    const accountKey = cardanoKey(levels)
    const xpub = bytesToHex(accountKey.publicKey) + bytesToHex(accountKey.chainCode)
    expect(bytesToHex(derivePublicKey(xpub, { chain, index }))).toBe(theirs.to_hex())
    const message = new Uint8Array([1, 2, 3])
    expect(ed25519.verify(ours.sign(message), message, ours.publicKey)).toBe(true)
  }
})

const base =
  'addr1qx2fxv2umyhttkxyxp8x0dlpdt3k6cwng5pxj3jhsydzer3n0d3vllmyqwsx5wktcd8cc3sq835lu7drv2xwl2wywfgse35a3x'
const enterprise = 'addr1vx2fxv2umyhttkxyxp8x0dlpdt3k6cwng5pxj3jhsydzers66hrl8'
const reward = 'stake1uyehkck0lajq8gr28t9uxnuvgcqrc6070x3k9r8048z8y5gh6ffgw'
const byron =
  'DdzFFzCqrhsrcTVhLygT24QwTnNqQqQ8mZrq5jykUzMveU26sxaH529kMpo7VhPrt5pwW3dXeB2k3EEvKcNBRmzCfcQ7dTkyGzTs658C'
const byronOfTestnet =
  '37btjrVyb4KDXBNC4haBVPCrro8AQPHwvCMp3RFhhSVWwfFmZ6wwzSK6JK1hY6wHNmtrpTf1kdbva8TCneM2YsiXT7mrzT21EacHnPpz5YyUdj64na'
const testnet = Address.from_bech32(base).to_hex().replace(/^01/, '00')

test.each([
  ['base', base, [true, false]],
  ['of the test network', writeAddress(testnet), [false, true]],
  ['without a stake key', enterprise, [true, false]],
  ['of the first years', byron, [true, false]],
  ['of the first years of a test network', byronOfTestnet, [false, true]],
  ['with a wrong last letter', `${byron.slice(0, -1)}D`, [false, false]],
  ['for rewards', reward, [false, false]],
  ['one letter', 'r', [false, false]],
  ['one digit', '5', [false, false]],
  ['empty', '', [false, false]],
])('an address %s', (_kind, text, expected) => {
  expect([1, 0].map(network => isAddressOfNetwork(text, network))).toEqual(expected)
})

test('addresses read and write as in an independent library', () => {
  for (const text of [base, enterprise]) {
    const hex = Address.from_bech32(text).to_hex()
    expect(readAddress(text, 1)).toBe(hex)
    expect(writeAddress(hex)).toBe(text)
  }
  expect(writeAddress(Address.from_bech32(reward).to_hex())).toBe(reward)
  expect(readAddress(byron, 1)).toBe(bytesToHex(ByronAddress.from_base58(byron).to_bytes()))
  expect(writeAddress(readAddress(byron, 1) ?? '')).toBe(byron)
  expect(getPaymentKeyOfAddress(base)).toBe(getPaymentKeyOfAddress(enterprise))
  expect(getPaymentKeyOfAddress(byron)).toBeUndefined()
})

test('a path of this chain', () => {
  expect(parseCardanoPath("1852'/1815'/4'/2/0")).toEqual({ account: 4, chain: 2, index: 0 })
  expect(() => parseCardanoPath("1852'/1815'/0'/3/0")).toThrow('Invalid derivation path')
})
