import { createSelector } from '@reduxjs/toolkit'
import { useFeature, useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** The same object while an update of an account brings no operation. */
const countsSelector = createSelector(
  [
    state => accountsSelector(state).length,
    state => accountsSelector(state).reduce((sum, one) => sum + one.operationsCount, 0),
    state => new Set(accountsSelector(state).map(({ currency }) => currency.id)).size,
  ],
  (totalAccounts, totalOperations, totalCurrencies) => ({
    totalAccounts,
    totalOperations,
    totalCurrencies,
  }),
)

export type PortfolioPageData = ReturnType<typeof usePortfolioPageData>

export function usePortfolioPageData() {
  const flags = useWallet40Flags('desktop')
  return {
    ...useAppSelector(countsSelector),
    hasExchangeBannerCTA: useFeature('portfolioExchangeBanner').enabled,
    shouldDisplayAssetSection: flags.shouldDisplayAssetSection,
    shouldDisplayAssetDiscoverability: flags.shouldDisplayAssetDiscoverability,
    shouldDisplayBrazePlacement: flags.shouldDisplayBrazePlacement,
  }
}
