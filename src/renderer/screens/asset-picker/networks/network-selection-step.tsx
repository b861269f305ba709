import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { selectInterestRates } from '#core/market/assets-data.ts'
import { shallowAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { NetworksConfiguration } from '../opening/picker-configuration.ts'
import { AssetBalanceElement } from '../rows/asset-balance-element.tsx'
import { getInterestRate } from '../rows/interest-rate.ts'
import { InterestRateTag } from '../rows/interest-rate-tag.tsx'
import { useHoldings } from '../rows/use-holdings.ts'
import { ModularDrawerPageTracker } from '../tracking/modular-drawer-page-tracker.tsx'
import { MODULAR_DRAWER_PAGE } from '../tracking/picker-pages.ts'
import { getNetworkAccountCounts } from './network-account-counts.ts'
import type { NetworkRow } from './network-item.tsx'
import { NetworkList } from './network-list.tsx'

type Props = {
  /** The chosen asset on each of its networks. */
  networks: CryptoOrTokenCurrency[]
  onNetworkSelected(networkId: string): void
  networksConfiguration?: NetworksConfiguration | undefined
  selectableNetworkIds?: string[] | undefined
}

export function NetworkSelectionStep(props: Props) {
  const { networks, onNetworkSelected, networksConfiguration, selectableNetworkIds } = props
  return (
    <>
      <ModularDrawerPageTracker
        page={MODULAR_DRAWER_PAGE.MODULAR_NETWORK_SELECTION}
        formatNetworkConfig
        networksConfig={networksConfiguration}
      />
      <NetworkList
        networks={useNetworkRows(networks, networksConfiguration)}
        onClick={onNetworkSelected}
        selectableNetworkIdSet={selectableNetworkIds && new Set(selectableNetworkIds)}
      />
    </>
  )
}

function useNetworkRows(
  currencies: CryptoOrTokenCurrency[],
  { leftElement, rightElement }: NetworksConfiguration = {},
): NetworkRow[] {
  const { t } = useTranslation()
  const counts = getNetworkAccountCounts(currencies, useAppSelector(shallowAccountsSelector), t)
  const rates = useAppSelector(selectInterestRates)
  const holdings = useHoldings()
  const showsCount = leftElement?.startsWith('numberOfAccounts')
  return currencies.map((currency, index) => {
    const { amount = 0, countervalue } = holdings.get(currency.id) ?? {}
    const { asset, label } = counts[index] as (typeof counts)[number]
    return {
      currency: asset,
      description: showsCount && label,
      apy: leftElement === 'numberOfAccountsAndApy' && (
        <InterestRateTag {...getInterestRate(currency, rates)} />
      ),
      rightElement: rightElement === 'balance' && (
        <AssetBalanceElement
          currency={currency}
          balance={new BigNumber(amount)}
          fiatValue={countervalue}
        />
      ),
    }
  })
}
