import type { ColumnDef, Table } from '@tanstack/react-table'
import type { ComponentType } from 'react'
import { useMemo } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import type { DataTableColumnMeta } from '#design/norva/data-tables/column-meta.ts'
import { useDataTable } from '#design/norva/data-tables/use-data-table.ts'
import { TableInfoIcon } from '#design/norva/tables/table-cells.tsx'
import {
  AssetBalanceCell,
  AssetNameCell,
  AssetPriceCell,
  AssetTrendCell,
  AssetValueCell,
} from './asset-cells.tsx'
import type { AssetRow } from './asset-entry.ts'

type Column = DataTableColumnMeta & { id: string; Cell: ComponentType<{ row: AssetRow }> }

const columns: Column[] = [
  { id: 'name', Cell: AssetNameCell },
  { id: 'price', Cell: AssetPriceCell, align: 'end', hideBelow: 'xl' },
  { id: 'balance', Cell: AssetBalanceCell, align: 'end' },
  { id: 'value', Cell: AssetValueCell, align: 'end' },
  { id: 'trend', Cell: AssetTrendCell, align: 'end', hideBelow: 'md' },
]

/** The model of a table of assets, for the data tables of the design system. */
export function useAssetTable(
  rows: AssetRow[],
  { showTrendColumnTooltip = true, showPriceColumn = true } = {},
): Table<AssetRow> {
  const { t } = useTranslation()
  const definitions = useMemo(
    () =>
      columns.map(
        ({ id, Cell, ...meta }): ColumnDef<AssetRow> => ({
          id,
          header: t(`assets.columns.${id}`),
          enableSorting: false,
          cell: ({ row }) => <Cell row={row.original} />,
          meta: id === 'trend' && showTrendColumnTooltip ? { ...meta, ...trendHint } : meta,
        }),
      ),
    [t, showTrendColumnTooltip],
  )
  return useDataTable({
    data: rows,
    columns: definitions,
    state: { columnVisibility: { price: showPriceColumn } },
    autoResetPageIndex: false,
    getRowId: ({ currency }) => currency.id,
  })
}

const trendHint = { headerTrailingContent: <TrendHint /> }

function TrendHint() {
  const { t } = useTranslation()
  return (
    <KitTooltip>
      <KitTooltipTrigger>
        <TableInfoIcon aria-label={t('assets.columns.trend')} />
      </KitTooltipTrigger>
      <KitTooltipContent>{t('assets.columns.trendTooltip')}</KitTooltipContent>
    </KitTooltip>
  )
}
