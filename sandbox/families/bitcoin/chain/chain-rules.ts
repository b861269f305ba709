import { Transaction } from 'bitcoinjs-lib'
import { type CurrencyCodec, cryptoFactory } from '#coins/bitcoin/address/currency-codec.ts'

/** In what the chains of the sandbox differ. All have the transaction format of Bitcoin. */
export type ChainRules = {
  codec: CurrencyCodec
  /** Ends every signature. */
  hashType: number
  /** Forks that hash as for segwit, whatever the script, so that no payment counts on both sides. */
  forkId?: number
}

const forks: Record<string, Pick<ChainRules, 'hashType' | 'forkId'>> = {
  bitcoin_cash: { hashType: 0x41, forkId: 0 },
  bitcoin_gold: { hashType: 0x41, forkId: 79 },
}

export const chainCurrencyIds = [
  ...['bitcoin', 'bitcoin_testnet', 'bitcoin_regtest', 'bitcoin_cash', 'bitcoin_gold'],
  ...['litecoin', 'dogecoin', 'dash', 'digibyte', 'qtum'],
]

export function getChainRules(currencyId: string): ChainRules {
  const codec = cryptoFactory(currencyId)
  return { codec, hashType: Transaction.SIGHASH_ALL, ...forks[currencyId] }
}
