import { p2pkh, p2sh, p2tr, p2wpkh } from '@scure/btc-signer'
import type { AddressFormat } from '#core/derivation/derivation-modes.ts'
import { UnsupportedDerivation } from '../../errors.ts'

/** A kind of accounts, by how one key locks their coins. */
export type AccountType = {
  /** Of the wallet policy (BIP 388). */
  template: string
  lock(publicKey: Uint8Array): { script: Uint8Array; redeemScript?: Uint8Array }
  /** Signatures stand among the witnesses and hold for one amount. */
  isSegwit: boolean
  /** These also hold for the amounts of all other inputs, and their keys have no first byte. */
  isTaproot: boolean
}

const legacy = { isSegwit: false, isTaproot: false }
const segwit = { isSegwit: true, isTaproot: false }
const taproot = { isSegwit: true, isTaproot: true }

const accountTypes: Partial<Record<AddressFormat, AccountType>> = {
  legacy: { template: 'pkh(@0/**)', lock: key => p2pkh(key), ...legacy },
  p2sh: { template: 'sh(wpkh(@0/**))', lock: key => p2sh(p2wpkh(key)), ...segwit },
  bech32: { template: 'wpkh(@0/**)', lock: key => p2wpkh(key), ...segwit },
  bech32m: { template: 'tr(@0/**)', lock: key => p2tr(key.slice(1)), ...taproot },
}

export function getAccountType(format: AddressFormat): AccountType {
  const type = accountTypes[format]
  if (!type) throw new UnsupportedDerivation(`Unsupported address format ${format}`)
  return type
}
