import type { CryptoCurrency } from '#core/currencies/currency.ts'

/**
 * Where the accounts of a mode lie below the seed. `<coin>` stands for the currency's coin type,
 * `<account>` for the number of the account, counted from 0.
 */
const schemesByMode: Readonly<Record<string, string>> = {
  segwit: "49'/<coin>'/<account>'/0/0",
  native_segwit: "84'/<coin>'/<account>'/0/0",
  taproot: "86'/<coin>'/<account>'/0/0",
  ethM: "44'/60'/0'/<account>",
  etcM: "44'/60'/160720'/0'/<account>",
  rip: "44'/<coin>'/0'/<account>'",
  // The device signs with its first key only.
  hederaBip44: "44'/<coin>'/0'/0'/0'",
}

const BIP44 = "44'/<coin>'/<account>'/0/0"
const BIP44_LAST_LEVEL = "44'/<coin>'/0'/0/<account>"
const HARDENED = "44'/<coin>'/<account>'/0'/0'"
const HARDENED_LAST_LEVEL = "44'/<coin>'/0'/0'/<account>'"

const schemesByFamily: Readonly<Record<string, string>> = {
  cardano: "1852'/<coin>'/<account>'/0/0",
  casper: BIP44_LAST_LEVEL,
  celo: BIP44_LAST_LEVEL,
  filecoin: BIP44_LAST_LEVEL,
  internet_computer: BIP44_LAST_LEVEL,
  stacks: BIP44_LAST_LEVEL,
  vechain: BIP44_LAST_LEVEL,
  aptos: HARDENED,
  concordium: HARDENED,
  multiversx: HARDENED,
  polkadot: HARDENED,
  sui: HARDENED,
  canton: HARDENED_LAST_LEVEL,
  near: HARDENED_LAST_LEVEL,
  // The chain's wallets have always used this number in place of its SLIP-44 coin type.
  icon: "44'/4801368'/0'/0'/<account>'",
  aleo: "44'/<coin>'/<account>'/0'",
  tezos: "44'/<coin>'/<account>'/0'",
  solana: "44'/<coin>'/<account>'",
  stellar: "44'/<coin>'/<account>'",
  ton: "44'/<coin>'/0'/0'/<account>'/0'",
}

export function getDerivationScheme(currency: CryptoCurrency, derivationMode: string): string {
  return schemesByMode[derivationMode] ?? schemesByFamily[currency.family] ?? BIP44
}

/** The path of an account's first address. */
export function getAccountPath(
  currency: CryptoCurrency,
  derivationMode: string,
  account: number,
): string {
  return getDerivationScheme(currency, derivationMode)
    .replace('<coin>', String(currency.coinType))
    .replace('<account>', String(account))
}

/** False where the device has a single key, so that every number leads to the same account. */
export function hasSeveralAccounts(currency: CryptoCurrency, derivationMode: string): boolean {
  return getDerivationScheme(currency, derivationMode).includes('<account>')
}
