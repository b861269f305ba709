import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { DataTable, DataTableRoot } from '#design/norva/data-tables/data-table.tsx'
import { Coins } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { assetsCategories } from '#renderer/screens/asset/lists/assets-path.ts'
import { useAssetTable } from '#renderer/screens/asset/lists/use-asset-table.tsx'
import { AssetTableSkeleton } from '../page/assets/asset-list-section.tsx'
import { ASSETS_PAGE, type AssetsPageModel, useAssetsPage } from './use-assets-page.ts'

export default function AssetsPage() {
  return <AssetsPageView {...useAssetsPage()} />
}

/** Everything that the user holds, category by category. */
function AssetsPageView(model: AssetsPageModel) {
  const { t } = useTranslation()
  const { category, rows, isLoading, isUnknown, chooseCategory } = model
  const table = useAssetTable(rows)
  return (
    <div className="flex flex-col gap-24">
      <TrackPage category={ASSETS_PAGE} name={category} />
      <PageHeader title={t('assets.title')} onBack={model.goBack} />
      <SegmentedControl
        aria-label={t('assets.title')}
        tabLayout="fit"
        selectedValue={category}
        onSelectedChange={chooseCategory}
      >
        {assetsCategories.map(id => (
          <SegmentedControlButton key={id} value={id}>
            {t(`assets.${id}`)}
          </SegmentedControlButton>
        ))}
      </SegmentedControl>
      {isLoading ? (
        <AssetTableSkeleton />
      ) : rows.length === 0 ? (
        <div className="flex flex-col items-center gap-16 py-64 text-center">
          <Spot icon={Coins} appearance="muted" size={72} />
          <p className="max-w-400 body-2 text-balance text-muted">
            {t(isUnknown ? 'assets.unknown' : `assets.empty.${category}`)}
          </p>
        </div>
      ) : (
        <DataTableRoot
          table={table}
          appearance="plain"
          onRowClick={row => model.openAsset(row.original)}
        >
          <DataTable aria-label={t(`assets.${category}`)} />
        </DataTableRoot>
      )}
    </div>
  )
}
