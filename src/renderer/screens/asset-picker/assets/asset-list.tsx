import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { VirtualList } from '#design/norva/long-lists/virtual-list.tsx'
import { arrangeRows, getRowHeight, ROW_HEIGHT } from '../rows/row-entries.ts'
import { UnavailableSectionHeader } from '../rows/unavailable-section-header.tsx'
import { AssetItem, type AssetItemProps, type AssetRow } from './asset-item.tsx'

type Props = Pick<AssetItemProps, 'onClick' | 'onDisabledClick'> & {
  assets: AssetRow[]
  onVisibleItemsScrollEnd?: () => void
  hasNextPage?: boolean
  /** The list moves to its top when this becomes true. */
  scrollToTop?: boolean
  isDebuggingDuplicates?: boolean
  /** Takes the height that the screen has left. */
  fillAvailableHeight?: boolean
}

export function AssetList(props: Props) {
  const { assets, onClick, onDisabledClick, isDebuggingDuplicates, fillAvailableHeight } = props
  const { t } = useTranslation()
  return (
    <div
      data-testid="asset-selector-list-container"
      className={cn(fillAvailableHeight ? 'min-h-0 grow' : 'h-400')}
    >
      <VirtualList
        items={arrangeRows(assets)}
        getItemKey={entry => (entry.kind === 'item' ? (entry.item.assetId ?? entry.item.id) : '')}
        itemHeight={ROW_HEIGHT}
        getItemHeight={getRowHeight}
        hasNextPage={props.hasNextPage}
        onVisibleItemsScrollEnd={props.onVisibleItemsScrollEnd}
        scrollToTop={props.scrollToTop}
        bottomComponent={<div className="h-80" />}
        renderItem={entry =>
          entry.kind === 'item' ? (
            <AssetItem
              {...entry.item}
              onClick={onClick}
              onDisabledClick={onDisabledClick}
              shouldDisplayId={isDebuggingDuplicates}
            />
          ) : (
            <UnavailableSectionHeader data-testid="asset-selector-unavailable-assets-header">
              {t('modularAssetDrawer.unavailableAssets')}
            </UnavailableSectionHeader>
          )
        }
      />
    </div>
  )
}
