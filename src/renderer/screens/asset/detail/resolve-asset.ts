import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { MarketItem } from '#core/market/market-api.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'

/** What a page that lists markets hands over of the one that was clicked. */
export type MarketHint = Pick<MarketItem, 'id' | 'talisoIds' | 'name' | 'ticker'> &
  Partial<MarketItem>

/** Other pages leave other things in the router's state. */
export function readMarketHint(routerState: unknown): MarketHint | undefined {
  if (typeof routerState !== 'object' || !routerState) return undefined
  const { id, talisoIds, name, ticker } = routerState as Partial<MarketItem>
  const isMarket =
    [id, name, ticker].every(text => typeof text === 'string') && Array.isArray(talisoIds)
  return isMarket ? (routerState as MarketHint) : undefined
}

/**
 * Routes name an asset by its market, or by any currency that stands for it. Ids of some tokens have
 * capital letters, all others never.
 */
export function findDistributionItem(
  list: readonly DistributionItem[],
  assetId: string,
  hint: MarketHint | undefined,
): DistributionItem | undefined {
  const ids = new Set([
    assetId,
    assetId.toLowerCase(),
    ...(hint ? [hint.id, ...hint.talisoIds] : []),
  ])
  return list.find(
    ({ currency, accounts, marketId, slug }) =>
      ids.has(currency.id) ||
      ids.has(marketId ?? '') ||
      ids.has(slug?.replaceAll('_', '-') ?? '') ||
      accounts.some(account => ids.has(getAccountCurrency(account).id)),
  )
}

/** How to ask the market for the asset: by its market, or by the currency that the route names. */
export function toMarketRequest(
  assetId: string,
  hint: MarketHint | undefined,
): { id: string } | { talisoIds: string[] } {
  if (hint) return { id: hint.id }
  if (assetId.includes('/')) return { talisoIds: [assetId] }
  const id = assetId.toLowerCase()
  return findCryptoCurrencyById(id) ? { talisoIds: [id] } : { id }
}
