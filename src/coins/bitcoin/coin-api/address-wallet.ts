import { addressFromOutputScript, cryptoFactory } from '../address/currency-codec.ts'
import { derivationModeFromScript } from '../address/wallet-derivation-mode.ts'
import type { XpubEngine } from '../engine/xpub-engine.ts'

/** A wallet of one address, to which its change also goes. */
export type AddressWallet = Pick<XpubEngine, 'currencyId' | 'derivationMode' | 'freshAddress'>

export function createAddressWallet(currencyId: string, address: string): AddressWallet {
  const crypto = cryptoFactory(currencyId)
  const script = crypto.toOutputScript(address)
  // The explorer knows one way to write it.
  const freshAddress = addressFromOutputScript(script, crypto)
  return { currencyId, freshAddress, derivationMode: derivationModeFromScript(script) }
}
