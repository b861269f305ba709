import { useMemo } from 'react'
import { getAccountCurrency, getParentAccount } from '#core/accounts/account-parts.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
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
  const currency = routeAssetId ? findCurrency(list, routeAssetId, marketState) : undefined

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

/** Who has ether on Base alone has none to swap on Ethereum. */
function findCurrency(
  list: readonly DistributionItem[],
  assetId: string,
  hint: MarketHint | undefined,
): CryptoOrTokenCurrency | undefined {
  const item = findDistributionItem(list, assetId, hint)
  if (!item) return findCryptoCurrencyById(hint?.talisoIds[0] ?? assetId.toLowerCase())
  const held = item.accounts.map(getAccountCurrency)
  return held.find(({ id }) => id === item.currency.id) ?? held[0]
}
