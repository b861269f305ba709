import { blake256 } from '@noble/hashes/blake1.js'
import { hexToBytes } from '@noble/hashes/utils.js'
import type { CurrencyNetwork } from './currency-network.ts'

const bitcoinKeys = { public: 0x0488b21e, private: 0x0488ade4 }
const testKeys = { public: 0x043587cf, private: 0x04358394 }

const bitcoin: CurrencyNetwork = {
  name: 'Bitcoin',
  messagePrefix: '\x18Bitcoin Signed Message:\n',
  bip32: bitcoinKeys,
  pubKeyHash: 0x00,
  scriptHash: 0x05,
  wif: 0x80,
  hasSegwit: true,
  bech32: 'bc',
  highestWitnessVersion: 16,
}

const bitcoinTestnet: CurrencyNetwork = {
  ...bitcoin,
  name: 'Bitcoin Testnet',
  bip32: testKeys,
  pubKeyHash: 0x6f,
  scriptHash: 0xc4,
  wif: 0xef,
  bech32: 'tb',
}

const zcash: CurrencyNetwork = {
  name: 'Zcash',
  messagePrefix: '\x16Zcash Signed Message:\n',
  bip32: bitcoinKeys,
  pubKeyHash: 0x1cb8,
  scriptHash: 0x1cbd,
  wif: 0x80,
  formatBytes: { frame: 15, input: 0, output: 0 },
  dustThreshold: 10_000,
}

/**
 * Horizen refuses outputs that do not name a block of its own chain, so that nobody can repeat a
 * payment on the chain that it split from. Any old block serves: this is number 139,200.
 */
const horizenBlock = hexToBytes(
  '209ec9845acb02fab24e1c0368b3b517c1a4488fba97f0e3459ac053ea0100000003c01f02b4',
)

/** By currency id. */
export const currencyNetworks: Readonly<Record<string, CurrencyNetwork>> = {
  bitcoin,
  bitcoin_testnet: bitcoinTestnet,
  bitcoin_regtest: { ...bitcoinTestnet, name: 'Bitcoin Regtest', bech32: 'bcrt' },
  bitcoin_cash: {
    name: 'Bitcoin Cash',
    messagePrefix: bitcoin.messagePrefix,
    bip32: bitcoinKeys,
    pubKeyHash: 0x00,
    scriptHash: 0x05,
    wif: 0x80,
    cashPrefix: 'bitcoincash',
    dustThreshold: 5430,
  },
  bitcoin_gold: {
    name: 'Bitcoin Gold',
    messagePrefix: '\x1dBitcoin Gold Signed Message:\n',
    bip32: bitcoinKeys,
    pubKeyHash: 0x26,
    scriptHash: 0x17,
    wif: 0x80,
    hasSegwit: true,
    dustThreshold: 5430,
  },
  litecoin: {
    name: 'Litecoin',
    messagePrefix: '\x19Litecoin Signed Message:\n',
    bip32: { public: 0x019da462, private: 0x019d9cfe },
    pubKeyHash: 0x30,
    scriptHash: 0x32,
    wif: 0xb0,
    hasSegwit: true,
    bech32: 'ltc',
    dustThreshold: 10_000,
  },
  digibyte: {
    name: 'DigiByte',
    messagePrefix: '\x19DigiByte Signed Message:\n',
    bip32: bitcoinKeys,
    pubKeyHash: 0x1e,
    scriptHash: 0x3f,
    wif: 0x80,
    hasSegwit: true,
    bech32: 'dgb',
    dustThreshold: 10_000,
  },
  dash: {
    name: 'Dash',
    messagePrefix: '\x19DarkCoin Signed Message:\n',
    bip32: { public: 0x02fe52f8, private: 0x02fe52cc },
    pubKeyHash: 0x4c,
    scriptHash: 0x10,
    wif: 0xcc,
    dustThreshold: 10_000,
  },
  qtum: {
    name: 'Qtum',
    messagePrefix: '\x15Qtum Signed Message:\n',
    bip32: bitcoinKeys,
    pubKeyHash: 0x3a,
    scriptHash: 0x32,
    wif: 0x80,
    hasSegwit: true,
    dustThreshold: 100_000,
    coinbaseMaturity: 2000,
  },
  dogecoin: {
    name: 'Dogecoin',
    messagePrefix: '\x19Dogecoin Signed Message:\n',
    bip32: { public: 0x02facafd, private: 0x02fac398 },
    pubKeyHash: 0x1e,
    scriptHash: 0x16,
    wif: 0x9e,
    dustThreshold: 1_000_000,
    coinbaseMaturity: 240,
  },
  komodo: {
    name: 'Komodo',
    messagePrefix: bitcoin.messagePrefix,
    bip32: { public: 0xf9eee48d, private: bitcoinKeys.private },
    pubKeyHash: 0x3c,
    scriptHash: 0x55,
    wif: 0x80,
    formatBytes: { frame: 19, input: 0, output: 0 },
    dustThreshold: 10_000,
  },
  zcash,
  zcash_testnet: {
    ...zcash,
    name: 'Zcash Testnet',
    bip32: testKeys,
    pubKeyHash: 0x1d25,
    scriptHash: 0x1cba,
    wif: 0xef,
  },
  // The wallet's own regtest chain has the addresses of the main one.
  zcash_regtest: zcash,
  zencash: {
    name: 'Zencash',
    messagePrefix: 'Zencash Signed Message:\n',
    bip32: testKeys,
    pubKeyHash: 0x2089,
    scriptHash: 0x2096,
    wif: 0x80,
    scriptSuffix: horizenBlock,
    dustThreshold: 10_000,
  },
  decred: {
    name: 'Decred',
    messagePrefix: '\x17Decred Signed Message:\n',
    bip32: { public: 0x02fda926, private: 0x02fda4e8 },
    pubKeyHash: 0x073f,
    scriptHash: 0x071a,
    wif: 0x22de,
    hash: blake256,
    hasOtherAddresses: true,
    formatBytes: { frame: 5, input: 17, output: 2 },
    dustThreshold: 10_000,
    coinbaseMaturity: 256,
  },
}
