import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { useAccountActions } from '#renderer/screens/account-actions/account-actions.ts'
import { ASSET_PAGE } from '#renderer/screens/market/market-data/asset-page-name.ts'
import { useAccountChoice } from '#renderer/screens/market/trade/use-account-choice.ts'
import type { AssetAction } from './asset-action-bar.tsx'

/** What the user can do with the accounts of an asset; with several, they say with which. */
export function useAssetActions({ currency, accounts, amount }: DistributionItem): AssetAction[] {
  const { t } = useTranslation()
  const chooseAccount = useAccountChoice()
  return useAccountActions(ASSET_PAGE).flatMap(({ id, needsFunds, isOffered, open }) => {
    const offered = accounts.filter(isOffered)
    const [first] = offered
    if (!first) return []
    return {
      id,
      label: t(`assetDetails.actions.${id}`),
      isHighlighted: id === 'receive',
      isDisabled: needsFunds && amount === 0,
      onClick() {
        void track('button_clicked', { button: id, currency: currency.id, page: ASSET_PAGE })
        chooseAccount({
          currencyIds: [...new Set(offered.map(account => getAccountCurrency(account).id))],
          useCase: id,
          source: ASSET_PAGE,
          // None can be used yet: the dialog of the first says what is missing.
          onAccount: (account = first, parentAccount) => open(account, parentAccount),
        })
      },
    }
  })
}
