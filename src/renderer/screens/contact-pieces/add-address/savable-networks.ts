import { getCurrencyFamily, isCurrencyEnabled } from '#core/coin-modules/supported-currencies.ts'
import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import { listCryptoCurrencies } from '#core/currencies/crypto-currencies.ts'
import type { ContactsFeatureConfig } from '#packages/contacts/platform-contacts/contacts-feature.ts'
import { isContactsEnabledForCurrency } from '#packages/contacts/platform-contacts/contacts-feature.ts'
import {
  findNetworkCurrency,
  isContactsDeviceSupported,
} from '#packages/contacts/platform-contacts/device-target.ts'

/** The chain's number, also where the configuration of the currency does not repeat it. */
export function getContactsChainConfig(currencyId: string): { chainId?: unknown } {
  const chainId = findNetworkCurrency(currencyId)?.ethereumLikeInfo?.chainId
  return { chainId, ...getCurrencyConfigForIdSafe(currencyId) }
}

/** Whether the address book takes addresses of the currency, and a device can confirm them. */
export function isSavable(feature: ContactsFeatureConfig, currencyId: string): boolean {
  const network = findNetworkCurrency(currencyId)
  return (
    network !== undefined &&
    isContactsEnabledForCurrency(feature, currencyId) &&
    isContactsEnabledForCurrency(feature, network.id) &&
    feature.eligibleAddressFamilies.includes(getCurrencyFamily(network)) &&
    isCurrencyEnabled(network) &&
    isContactsDeviceSupported(network.id, getContactsChainConfig(network.id))
  )
}

export const listSavableNetworks = (feature: ContactsFeatureConfig): string[] =>
  listCryptoCurrencies()
    .map(({ id }) => id)
    .filter(id => isSavable(feature, id))
