import { useTranslation } from '#core/display/use-translation.ts'
import { VirtualList } from '#design/norva/long-lists/virtual-list.tsx'
import { arrangeRows, getRowHeight, ROW_HEIGHT } from '../rows/row-entries.ts'
import { UnavailableSectionHeader } from '../rows/unavailable-section-header.tsx'
import { NetworkItem, type NetworkRow } from './network-item.tsx'

type Props = {
  networks: NetworkRow[]
  onClick(networkId: string): void
  onDisabledClick?: (network: NetworkRow) => void
  /** Without it, all can be chosen. */
  selectableNetworkIdSet?: ReadonlySet<string> | undefined
}

export function NetworkList({ networks, onClick, onDisabledClick, selectableNetworkIdSet }: Props) {
  const { t } = useTranslation()
  const rows = networks.map(network => ({
    ...network,
    disabled: selectableNetworkIdSet && !selectableNetworkIdSet.has(network.currency.id),
  }))
  return (
    <VirtualList
      items={arrangeRows(rows)}
      itemHeight={ROW_HEIGHT}
      getItemHeight={getRowHeight}
      bottomComponent={<div className="h-20" />}
      renderItem={entry =>
        entry.kind === 'item' ? (
          <NetworkItem
            {...entry.item}
            onClick={() => onClick(entry.item.currency.id)}
            onDisabledClick={() => onDisabledClick?.(entry.item)}
          />
        ) : (
          <UnavailableSectionHeader data-testid="network-selector-unavailable-networks-header">
            {t('modularAssetDrawer.unavailableNetworks')}
          </UnavailableSectionHeader>
        )
      }
    />
  )
}
