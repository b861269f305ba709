/** How the payments of one currency are signed. */
export type CurrencySettings = {
  /** Ends every signature. */
  sigHash: number
  /** A payment can name the last block that may hold it. */
  hasExpiryHeight?: boolean
  /** Transactions may go on after their lock time. */
  hasExtraData?: boolean
  /** Selects a variant of the device's protocol, where the currency's id alone does not. */
  additionals?: string[]
  /** In seconds: how far the lock time is behind the clock. Others have none. */
  lockTimeDelay?: number
}

const SIGHASH_ALL = 0x01
/** Keeps the payments of a fork off the chain that it left. */
const SIGHASH_FORKID = 0x40

const fork = { sigHash: SIGHASH_ALL | SIGHASH_FORKID }
const zcash = { hasExpiryHeight: true, hasExtraData: true }

/** In what a currency differs from Bitcoin. */
const ownSettings: Readonly<Record<string, Partial<CurrencySettings>>> = {
  bitcoin_cash: fork,
  bitcoin_gold: fork,
  dash: { hasExtraData: true },
  decred: { hasExpiryHeight: true },
  // Its coins earn interest when a payment names the time.
  komodo: { ...zcash, lockTimeDelay: 777 },
  zcash,
  zcash_testnet: { ...zcash, additionals: ['zcash'] },
  zcash_regtest: { ...zcash, additionals: ['zcash'] },
  zencash: { hasExtraData: true },
}

export function bitcoinCurrencySettings(currencyId: string): CurrencySettings {
  return { sigHash: SIGHASH_ALL, ...ownSettings[currencyId] }
}
