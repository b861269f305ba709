import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { type SortDirection, TableSortButton } from '#design/norva/tables/table-cells.tsx'
import type { SortableColumn } from './sorting.ts'
import { inWideWindow, marketGrid } from './table/market-grid.ts'

type Props = {
  getDirection(column: SortableColumn): SortDirection | undefined
  onToggle(column: SortableColumn): void
}

const sortable = ['volume', 'marketCap', 'change'] as const
const ariaSorts = { asc: 'ascending', desc: 'descending' } as const

export function MarketListHeader({ getDirection, onToggle }: Props) {
  const { t } = useTranslation()
  return (
    // biome-ignore lint/a11y/useSemanticElements lint/a11y/useFocusableInteractive: part of a grid of divs
    <div
      role="row"
      className={cn(
        marketGrid,
        'sticky -top-16 z-table-header h-40 rounded-t-lg border-b border-muted-subtle bg-surface body-3 text-muted',
      )}
    >
      <HeaderCell>{t('market.marketTable.crypto')}</HeaderCell>
      <HeaderCell isAtEnd>{t('market.marketTable.price')}</HeaderCell>
      {sortable.map(column => {
        const direction = getDirection(column)
        return (
          <HeaderCell
            key={column}
            isAtEnd
            sort={direction && ariaSorts[direction]}
            className={column === 'change' ? undefined : inWideWindow}
          >
            <TableSortButton
              align="end"
              sortDirection={direction}
              onToggleSort={() => onToggle(column)}
            >
              {t(`market.marketTable.${column}`)}
            </TableSortButton>
          </HeaderCell>
        )
      })}
      <HeaderCell isAtEnd>
        <span className="sr-only">{t('market.marketTable.actions')}</span>
      </HeaderCell>
    </div>
  )
}

type CellProps = {
  isAtEnd?: boolean
  sort?: 'ascending' | 'descending' | undefined
  className?: string | undefined
  children: React.ReactNode
}

const HeaderCell = ({ isAtEnd = false, sort, className, children }: CellProps) => (
  // biome-ignore lint/a11y/useSemanticElements lint/a11y/useFocusableInteractive: as above
  <div
    role="columnheader"
    aria-sort={sort}
    className={cn('group/header-cell flex min-w-0', isAtEnd && 'justify-end text-end', className)}
  >
    {children}
  </div>
)
