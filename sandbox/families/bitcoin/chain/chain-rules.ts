import { Transaction } from 'bitcoinjs-lib'
import { type CurrencyCodec, cryptoFactory } from '#coins/bitcoin/address/currency-codec.ts'
import { decredFormat } from './formats/decred-format.ts'
import type { TransactionFormat } from './formats/transaction-format.ts'
import { ZCASH_FIRST_HEIGHT, zcashFormat } from './formats/zcash-format.ts'

/** In what the chains of the sandbox differ. */
export type ChainRules = {
  codec: CurrencyCodec
  /** Ends every signature. */
  hashType: number
  /** Forks that hash as for segwit, whatever the script, so that no payment counts on both sides. */
  forkId?: number
  /** Where it is not Bitcoin's. */
  format?: TransactionFormat
  /** Of the first block; 0 unless given. */
  firstHeight?: number
}

const ownRules: Record<string, Partial<ChainRules>> = {
  bitcoin_cash: { hashType: 0x41, forkId: 0 },
  bitcoin_gold: { hashType: 0x41, forkId: 79 },
  decred: { format: decredFormat },
  zcash: { format: zcashFormat, firstHeight: ZCASH_FIRST_HEIGHT },
}

export const chainCurrencyIds = [
  'bitcoin',
  'bitcoin_testnet',
  'bitcoin_regtest',
  'bitcoin_cash',
  'bitcoin_gold',
  'litecoin',
  'dogecoin',
  'dash',
  'digibyte',
  'qtum',
  'decred',
  'zcash',
]

export function getChainRules(currencyId: string): ChainRules {
  const codec = cryptoFactory(currencyId)
  return { codec, hashType: Transaction.SIGHASH_ALL, ...ownRules[currencyId] }
}
