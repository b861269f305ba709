import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { NetworksConfiguration } from '../opening/picker-configuration.ts'
import { ModularDrawerPageTracker } from '../tracking/modular-drawer-page-tracker.tsx'
import { MODULAR_DRAWER_PAGE } from '../tracking/picker-pages.ts'
import { NetworkList } from './network-list.tsx'
import { useNetworkRows } from './use-network-rows.tsx'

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
