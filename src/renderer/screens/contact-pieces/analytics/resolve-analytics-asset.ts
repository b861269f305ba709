import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'

type Tokens = { findTokenById(id: string): Promise<TokenCurrency | undefined> }

/** What events call the currency of an address. */
export async function resolveAnalyticsAsset(
  currencyId: string,
  { findTokenById }: Tokens,
): Promise<{ network: string; asset: string }> {
  const currency = findCryptoCurrencyById(currencyId)
  if (currency) return { network: currency.name, asset: currency.ticker }
  const token = await findTokenById(currencyId).catch(() => undefined)
  const networkId = token?.parentCurrencyId ?? currencyId.split('/')[0] ?? currencyId
  const network = findCryptoCurrencyById(networkId)?.name
  return {
    network: network ?? (token ? networkId : currencyId),
    asset: token?.ticker ?? currencyId,
  }
}
