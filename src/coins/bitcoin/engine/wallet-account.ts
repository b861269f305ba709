import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { type AddressFormat, derivationModeSupport } from '#core/derivation/derivation-modes.ts'
import { getAccountPath } from '#core/derivation/derivation-schemes.ts'
import type { WalletAccount } from '../account.ts'
import { WalletDerivationMode } from '../address/wallet-derivation-mode.ts'
import { createXpubEngine } from './xpub-engine.ts'

type WalletParams = WalletAccount['params']

const modesByFormat: Record<AddressFormat, WalletDerivationMode> = {
  legacy: WalletDerivationMode.LEGACY,
  bitcoin_cash: WalletDerivationMode.LEGACY,
  p2sh: WalletDerivationMode.SEGWIT,
  bech32: WalletDerivationMode.NATIVE_SEGWIT,
  bech32m: WalletDerivationMode.TAPROOT,
}

export function makeWalletParams(
  currency: CryptoCurrency,
  derivationMode: string,
  index: number,
): WalletParams {
  const { addressFormat } = derivationModeSupport(derivationMode, currency)
  const [purpose, coinType] = getAccountPath(currency, derivationMode, index).split('/')
  return {
    currency: currency.id,
    path: `${purpose}/${coinType}`,
    index,
    derivationMode: modesByFormat[addressFormat],
  }
}

/** An account that has not been synchronised yet. */
export function createWalletAccount(params: WalletParams, xpub: string): WalletAccount {
  const { currency: currencyId, derivationMode } = params
  return { params, xpub: createXpubEngine({ xpub, currencyId, derivationMode }) }
}

/** Such as `84'/0'/3'`. */
export function getWalletAccountPath({ path, index }: WalletParams): string {
  return `${path}/${index}'`
}
