import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { findNetworkCurrency } from '../platform-contacts/device-target.ts'

export type NetworkIdResolver = { resolveNetworkId(currencyId: string): string | undefined }

export const networkIdResolver: NetworkIdResolver = {
  resolveNetworkId: currencyId => findNetworkCurrency(currencyId)?.id,
}

export function matchesContactNetwork(
  currencyId: string,
  matches: (network: CryptoCurrency) => boolean,
): boolean {
  const network = findNetworkCurrency(currencyId)
  return network !== undefined && matches(network)
}

/** `network` is shown in the icon's corner. */
export type CurrencyIcon = { talisoId: string; ticker: string; network?: string }

export function getContactCurrencyIcon(
  currencyId: string,
  ticker: string,
  networkId: string | undefined,
): CurrencyIcon {
  const currency = findCryptoCurrencyById(currencyId)
  const network = networkId === currency?.id ? undefined : networkId
  return { talisoId: currencyId, ticker: currency?.ticker ?? ticker, network }
}
