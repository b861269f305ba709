import { useMemo } from 'react'
import { flattenAccounts, getAccountCurrency } from '#core/accounts/account-parts.ts'
import { findAsset } from '#core/crypto-assets/assets-by-network.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { MarketItem } from '#core/market/market-api.ts'
import { useRampCatalogCurrencies, useSwapCurrencyIds } from '#design/host/host.ts'
import { useOpenEarnDrawer } from '#renderer/screens/earn/use-open-earn-drawer.ts'
import { useIsShown } from '#renderer/screens/flow-frame/signing/use-is-shown.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { useStakePrograms } from '#renderer/shell/stake-programs/use-stake-programs.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import {
  isAvailableOnBuy,
  isAvailableOnSell,
  isAvailableOnStake,
  isAvailableOnSwap,
} from './availability.ts'
import { useNavigateToBuy, useNavigateToSell, useNavigateToSwap } from './trade-navigation.ts'

/** Where a trade starts, as events name it. */
export const MarketActionsPage = { Market: 'Page Market', MarketCoin: 'Page Market Coin' } as const
type MarketActionsPage = (typeof MarketActionsPage)[keyof typeof MarketActionsPage]

/** Of all markets: a currency that is found late must not lead away from what came after. */
let latestClick: object | undefined

type Input = { currency: MarketItem | undefined; page: MarketActionsPage }

/** What the user can do with the currencies of a market, and the ways there. */
export function useMarketTradeActions({ currency: entry, page: source }: Input) {
  const { isCurrencyAvailable } = useRampCatalogCurrencies()
  const { data: swapIds } = useSwapCurrencyIds()
  const { getCanStakeCurrency } = useStakePrograms()
  const swapSet = useMemo(() => new Set(swapIds), [swapIds])
  const { navigateToBuy } = useNavigateToBuy()
  const { navigateToSell } = useNavigateToSell()
  const { navigateToSwap } = useNavigateToSwap()
  const openEarnDrawer = useOpenEarnDrawer()
  const { getState } = useAppStore()
  const canExchange = useWayTo('/exchange') !== undefined
  const canSwap = useWayTo('/swap') !== undefined

  const isShown = useIsShown()
  const findAmong = async (isOffered: (id: string) => boolean) => {
    const ids = entry?.talisoIds.filter(isOffered) ?? []
    const held = flattenAccounts(accountsSelector(getState()))
      .map(getAccountCurrency)
      .find(({ id }) => ids.includes(id))
    return held ?? findFirst(ids)
  }
  const goWith = async (
    isOffered: (id: string) => boolean,
    navigateWith: (currency?: CryptoOrTokenCurrency) => void,
  ) => {
    const click = {}
    latestClick = click
    const currency = await findAmong(isOffered)
    if (latestClick === click && isShown.current) navigateWith(currency)
  }
  const trade = (side: 'onRamp' | 'offRamp', navigateTo: typeof navigateToBuy) => {
    const isOffered = (id: string) => isCurrencyAvailable(id, side)
    const currencyIds = entry?.talisoIds.filter(isOffered)
    return goWith(isOffered, currency =>
      navigateTo(currency, entry?.ticker, { currencyIds, source }),
    )
  }

  return {
    availableOnBuy: canExchange && isAvailableOnBuy(entry, isCurrencyAvailable),
    availableOnSell: canExchange && isAvailableOnSell(entry, isCurrencyAvailable),
    availableOnSwap: canSwap && isAvailableOnSwap(entry, swapSet),
    availableOnStake: isAvailableOnStake(entry, getCanStakeCurrency),
    onBuy: () => void trade('onRamp', navigateToBuy),
    onSell: () => void trade('offRamp', navigateToSell),
    onSwap: () =>
      goWith(
        id => swapSet.has(id),
        currency => navigateToSwap(currency, { source }),
      ),
    onStake: () => {
      latestClick = undefined
      openEarnDrawer({ currencies: entry?.talisoIds.filter(getCanStakeCurrency) ?? [], source })
    },
  }
}

async function findFirst(ids: string[]): Promise<CryptoOrTokenCurrency | undefined> {
  for (const id of ids) {
    const currency = await findAsset(id)
    if (currency) return currency
  }
}
