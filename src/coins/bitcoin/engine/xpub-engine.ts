import { cryptoFactory } from '../address/currency-codec.ts'
import type { WalletDerivationMode } from '../address/wallet-derivation-mode.ts'
import type { AddressHistory } from './address-history.ts'

export const RECEIVE_BRANCH = 0
export const CHANGE_BRANCH = 1

/** So many unused addresses in a row end an account (BIP 44). */
export const GAP = 20

/**
 * What the wallet knows through an account's extended public key. A sync makes a new one, so that
 * a payment that is being prepared never sees half a sync.
 */
export type XpubEngine = {
  xpub: string
  currencyId: string
  derivationMode: WalletDerivationMode
  /** The height of the chain. */
  currentBlockHeight: number
  /** The hash of the newest block whose transactions are all known. Each start reads everything once. */
  knownBlock?: string
  /** The first address to receive on that no transaction has used. */
  freshAddress: string
  freshAddressIndex: number
  /** The addresses to receive on, then those for change, each by index. */
  branches: Branches
}

export type Branches = readonly [receive: AddressHistory[], change: AddressHistory[]]

/** `account` is the branch. */
export type AddressRecord = { address: string; account: number; index: number }

export function createXpubEngine(
  keys: Pick<XpubEngine, 'xpub' | 'currencyId' | 'derivationMode'>,
): XpubEngine {
  const nothing = { currentBlockHeight: 0, freshAddress: '', freshAddressIndex: 0 }
  return { ...keys, ...nothing, branches: [[], []] }
}

export function getXpubAddresses(engine: XpubEngine): AddressRecord[] {
  return [RECEIVE_BRANCH, CHANGE_BRANCH].flatMap(branch => getAccountAddresses(engine, branch))
}

export function getAccountAddresses({ branches }: XpubEngine, branch: number): AddressRecord[] {
  const histories = branches[branch] ?? []
  return histories.map(({ address }, index) => ({ address, account: branch, index }))
}

/** By address. */
export function indexAddresses(engine: XpubEngine): Map<string, AddressRecord> {
  return new Map(getXpubAddresses(engine).map(record => [record.address, record]))
}

/** An address that no transaction has used: the first one, or with a larger gap one of the next. */
export async function getNewAddress(
  { branches, currencyId, derivationMode, xpub }: XpubEngine,
  branch: number,
  gap = 1,
): Promise<AddressRecord> {
  const histories = branches[branch] ?? []
  const index = histories.findLastIndex(isUsed) + gap
  const address =
    histories[index]?.address ??
    (await cryptoFactory(currencyId).getAddress(derivationMode, xpub, branch, index))
  return { address, account: branch, index }
}

/** By branch, the last index at which every sync looks: what lies behind it is out of sight. */
export const getLastPlaces = ({ branches }: Pick<XpubEngine, 'branches'>): number[] =>
  branches.map(histories => histories.findLastIndex(isUsed) + GAP)

export function isUsed({ confirmed, pending }: AddressHistory): boolean {
  return confirmed.length > 0 || pending.length > 0
}
