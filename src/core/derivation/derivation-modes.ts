import type { CryptoCurrency } from '#core/currencies/currency.ts'

export type AddressFormat = 'legacy' | 'p2sh' | 'bech32' | 'bech32m' | 'bitcoin_cash'

type ModeTraits = {
  /** A short mark for accounts whose addresses are not of the usual kind. */
  tag?: string
  isSegwit?: boolean
  addressFormat?: AddressFormat
  /** Found when it was used, but never offered for a new account. */
  isImportOnly?: boolean
}

/** How an account's keys and addresses come from the seed. The empty mode is a chain's plain one. */
const traits = {
  '': { tag: 'legacy' },
  segwit: { tag: 'segwit', isSegwit: true, addressFormat: 'p2sh' },
  native_segwit: { tag: 'native segwit', isSegwit: true, addressFormat: 'bech32' },
  taproot: { tag: 'taproot', isSegwit: true, addressFormat: 'bech32m' },
  ethM: { tag: 'ethM', isImportOnly: true },
  etcM: { tag: 'etcM', isImportOnly: true },
  rip: { tag: 'legacy', isImportOnly: true },
  tezosSecp256k1: { tag: 'secp256k1', isImportOnly: true },
  hederaBip44: {},
} satisfies Record<string, ModeTraits>

export type DerivationMode = keyof typeof traits

/** Oldest first: the last mode is the one that a new account gets unless its user chooses. */
const modesByCurrency: Readonly<Record<string, DerivationMode[]>> = {
  bitcoin: ['', 'segwit', 'taproot', 'native_segwit'],
  bitcoin_testnet: ['', 'segwit', 'taproot', 'native_segwit'],
  bitcoin_regtest: ['', 'segwit', 'taproot', 'native_segwit'],
  litecoin: ['', 'segwit', 'native_segwit'],
  digibyte: ['', 'segwit', 'native_segwit'],
  bitcoin_gold: ['', 'segwit'],
  qtum: ['segwit', ''],
  ethereum: ['ethM', ''],
  ethereum_classic: ['ethM', 'etcM', ''],
  ripple: ['rip', ''],
  tezos: ['tezosSecp256k1', ''],
  hedera: ['hederaBip44'],
}

export function getDerivationModes(currency: CryptoCurrency): DerivationMode[] {
  return modesByCurrency[currency.id] ?? ['']
}

/** The modes that a new account may have, the preferred one first. */
export function getNewAccountModes(currency: CryptoCurrency): DerivationMode[] {
  return getDerivationModes(currency)
    .filter(mode => !traitsOf(mode).isImportOnly)
    .reverse()
}

export function derivationModeSupport(mode: string, currency?: CryptoCurrency) {
  const { isSegwit = false, addressFormat, tag } = traitsOf(mode)
  const plainFormat = currency?.id === 'bitcoin_cash' ? 'bitcoin_cash' : 'legacy'
  return { isSegwit, addressFormat: addressFormat ?? plainFormat, tag } as const
}

/** The mark of an account that does not have its currency's default mode. */
export function getTagDerivationMode(currency: CryptoCurrency, mode: string): string | undefined {
  const isDefault = getDerivationModes(currency).at(-1) === mode
  return isDefault ? undefined : traitsOf(mode).tag
}

function traitsOf(mode: string): ModeTraits {
  return isDerivationMode(mode) ? traits[mode] : {}
}

function isDerivationMode(mode: string): mode is DerivationMode {
  return Object.hasOwn(traits, mode)
}
