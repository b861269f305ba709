import { useMemo } from 'react'
import { getParentAccount } from '#core/accounts/account-parts.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { buildSwapDefaultParams } from '#design/older/banners/swap-route.ts'
import { getAvailableAccountsById } from '#exchange/available-accounts.ts'
import { useAssetDistribution } from '#renderer/screens/balance/use-asset-distribution.ts'
import { shallowAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { findDistributionItem, type MarketHint } from '../detail/resolve-asset.ts'
import type { SwapInitialState } from './embedded-swap.ts'

type Input = {
  pathname: string
  /** As the router decodes it; none on pages that are about no asset. */
  routeAssetId: string | undefined
  marketState: MarketHint | undefined
}

/** The asset of the page and the account that holds most of it. Another key is another app. */
export function useAssetSwapInitialState({ pathname, routeAssetId, marketState }: Input) {
  const accounts = useAppSelector(shallowAccountsSelector)
  const { list } = useAssetDistribution({ showEmptyAccounts: true, groupBy: 'asset' })
  const currency = routeAssetId
    ? (findDistributionItem(list, routeAssetId, marketState)?.currency ??
      findCryptoCurrencyById(marketState?.talisoIds[0] ?? routeAssetId.toLowerCase()))
    : undefined

  const initialSwapState = useMemo((): SwapInitialState | undefined => {
    const account = currency && getAvailableAccountsById(currency.id, accounts)[0]
    if (!account) return undefined
    return buildSwapDefaultParams({
      defaultCurrency: currency,
      fromPath: pathname,
      account,
      parentAccount: getParentAccount(account, accounts),
    })
  }, [accounts, currency, pathname])
  return {
    initialSwapState,
    webviewKey: [routeAssetId ?? currency?.id, initialSwapState?.defaultAccountId].join(' '),
  }
}
