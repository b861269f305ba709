import type { MarketItem } from '#core/market/market-api.ts'

type Entry = Pick<MarketItem, 'talisoIds'> | undefined
type RampTest = (currencyId: string, side: 'onRamp' | 'offRamp') => boolean

// A market stands for several currencies: one that can be traded is enough.

export function isAvailableOnBuy(entry: Entry, isCurrencyAvailable: RampTest): boolean {
  return isAvailable(entry, id => isCurrencyAvailable(id, 'onRamp'))
}

export function isAvailableOnSell(entry: Entry, isCurrencyAvailable: RampTest): boolean {
  return isAvailable(entry, id => isCurrencyAvailable(id, 'offRamp'))
}

export function isAvailableOnSwap(entry: Entry, currencyIds: ReadonlySet<string>): boolean {
  return isAvailable(entry, id => currencyIds.has(id))
}

export function isAvailableOnStake(entry: Entry, canStake: (id: string) => boolean): boolean {
  return isAvailable(entry, canStake)
}

function isAvailable(entry: Entry, test: (currencyId: string) => boolean): boolean {
  return entry?.talisoIds.some(test) ?? false
}
