import { DataTable, DataTableRoot } from '#design/norva/data-tables/data-table.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { AssetSectionHeader } from '#renderer/screens/asset/asset-section-header.tsx'
import type { AssetRow } from '#renderer/screens/asset/lists/asset-entry.ts'
import { useAssetTable } from '#renderer/screens/asset/lists/use-asset-table.tsx'
import { SHOWN_ASSETS } from './use-assets-preview.ts'

type Props = {
  sectionId: string
  title: string
  items: AssetRow[]
  /** Of all assets, of which the first are listed. */
  totalCount: number
  onNavigate(): void
  onItemClick(item: AssetRow): void
}

export function AssetListSection(props: Props) {
  const { sectionId, title, items, totalCount, onNavigate, onItemClick } = props
  const table = useAssetTable(items)
  return (
    <section id={sectionId} className="flex flex-col gap-12">
      <AssetSectionHeader title={title} count={totalCount} onSeeAll={onNavigate} />
      <DataTableRoot table={table} appearance="plain" onRowClick={row => onItemClick(row.original)}>
        <DataTable aria-label={title} />
      </DataTableRoot>
    </section>
  )
}

type SkeletonProps = { title: string; rowCount?: number }

export const AssetListSkeleton = ({ title, rowCount }: SkeletonProps) => (
  <section className="flex flex-col gap-12">
    <AssetSectionHeader title={title} />
    <AssetTableSkeleton rowCount={rowCount} />
  </section>
)

export const AssetTableSkeleton = ({
  rowCount = SHOWN_ASSETS,
}: {
  rowCount?: number | undefined
}) => (
  <div className="rounded-lg bg-surface p-4" aria-busy="true">
    {Array.from({ length: rowCount }, (_, row) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: all are the same
      <Skeleton key={row} component="list-item" />
    ))}
  </div>
)
