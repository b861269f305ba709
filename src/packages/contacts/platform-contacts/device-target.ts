import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { DASHBOARD_NAME } from '#device/commands/app-and-version.ts'
import { ETHEREUM_APP } from '#device/signer-kit-address-book/device-requirements.ts'
import { getBaseCurrencyId } from './find-contact.ts'

/** Only these apps can confirm who an address belongs to. */
export const CONTACTS_APP_BY_FAMILY: Readonly<Record<string, string>> = {
  evm: ETHEREUM_APP,
  tron: 'Tron',
}

/** Of the currency's network. */
type ChainConfig = { chainId?: unknown } | undefined
export type ContactsDeviceTarget = { currency: CryptoCurrency; appName: string; chainId: number }

const initializationInput = (appName: string) => ({
  appName,
  dependencies: [] as string[],
  requireLatestFirmware: false,
})

/** For what the device's system confirms itself: another name for a contact. */
export const DASHBOARD_INITIALIZATION_INPUT = initializationInput(DASHBOARD_NAME)

/** The network behind a currency; a token's id begins with that of its network. */
export function findNetworkCurrency(currencyId: string): CryptoCurrency | undefined {
  return findCryptoCurrencyById(currencyId) ?? findCryptoCurrencyById(getBaseCurrencyId(currencyId))
}

export function resolveContactsDeviceTarget(
  currencyId: string,
  config: ChainConfig,
): ContactsDeviceTarget | undefined {
  const currency = findNetworkCurrency(currencyId)
  const appName = currency && CONTACTS_APP_BY_FAMILY[currency.family]
  if (!appName) return undefined
  const chainId = currency.family === 'evm' ? config?.chainId : currency.coinType
  return typeof chainId === 'number' ? { currency, appName, chainId } : undefined
}

export function isContactsDeviceSupported(currencyId: string, config: ChainConfig): boolean {
  return resolveContactsDeviceTarget(currencyId, config) !== undefined
}

/** What an intent needs that has the device confirm an address of the currency. */
export function getContactsDeviceIntentInput(currencyId: string, config: ChainConfig) {
  const target = resolveContactsDeviceTarget(currencyId, config)
  if (!target) throw new Error(`No device app can save addresses of ${currencyId}`)
  const { currency, chainId, appName } = target
  return {
    blockchainFamily: currency.family,
    chainId,
    initializationInput: initializationInput(appName),
  }
}
