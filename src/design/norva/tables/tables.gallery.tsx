import { useState } from 'react'
import { IconButton } from '../controls/icon-button.tsx'
import { SearchInput } from '../controls/search-input.tsx'
import { KitTooltip, KitTooltipContent, KitTooltipTrigger } from '../controls/tooltip.tsx'
import { More, Refresh } from '../icons/icon-set.tsx'
import { CryptoIcon } from '../media/crypto-icon.tsx'
import { Trend } from '../media/trend.tsx'
import { Table, TableBody, TableCol, TableColGroup, TableHeader } from './table.tsx'
import {
  TableActionBar,
  TableActionBarLeading,
  TableActionBarTrailing,
} from './table-action-bar.tsx'
import {
  TableCellContent,
  TableCellContentDescription,
  TableCellContentRow,
  TableCellContentTitle,
  TableCellItem,
} from './table-cell-item.tsx'
import {
  type SortDirection,
  TableCell,
  TableHeaderCell,
  TableInfoIcon,
  TableSortButton,
} from './table-cells.tsx'
import { TableRoot, type TableRootProps } from './table-root.tsx'
import {
  RowButton,
  TableGroupHeaderRow,
  TableHeaderRow,
  TableLoadingRow,
  TableRow,
} from './table-rows.tsx'

const ignore = () => {}
const coins = [
  { id: 'bitcoin', name: 'Bitcoin', ticker: 'BTC', price: '$67,296.05', change: 1.84 },
  { id: 'ethereum', name: 'Ethereum', ticker: 'ETH', price: '$2,943.55', change: -0.4 },
  {
    id: 'ripple',
    name: 'XRP with a name beyond its cell',
    ticker: 'XRP',
    price: '$0.52',
    change: 0,
  },
]

const Explained = () => (
  <KitTooltip>
    <KitTooltipTrigger>
      <TableInfoIcon aria-label="About the price" />
    </KitTooltipTrigger>
    <KitTooltipContent>The last price that was paid</KitTooltipContent>
  </KitTooltip>
)

function Coins({ isOpening, ...root }: TableRootProps & { isOpening?: boolean }) {
  const [direction, setDirection] = useState<SortDirection>()
  return (
    <TableRoot {...root}>
      <Table>
        <TableColGroup>
          <TableCol className="w-256" />
          <TableCol />
          <TableCol hideBelow="lg" />
          <TableCol className="w-80" />
        </TableColGroup>
        <TableHeader>
          <TableHeaderRow>
            <TableHeaderCell>
              <TableSortButton sortDirection={direction} onToggleSort={setDirection}>
                Name
              </TableSortButton>
            </TableHeaderCell>
            <TableHeaderCell align="end" trailingContent={<Explained />}>
              Price
            </TableHeaderCell>
            <TableHeaderCell align="end" hideBelow="lg">
              <TableSortButton align="end">Change</TableSortButton>
            </TableHeaderCell>
            <TableHeaderCell>
              <span className="sr-only">Actions</span>
            </TableHeaderCell>
          </TableHeaderRow>
        </TableHeader>
        <TableBody>
          <TableGroupHeaderRow colSpan={4}>Today</TableGroupHeaderRow>
          {coins.map(({ id, name, ticker, price, change }, index) => (
            <TableRow key={id} clickable={isOpening} active={index === 1} onClick={ignore}>
              <TableCell>
                <TableCellItem>
                  <CryptoIcon talisoId={id} ticker={ticker} size={40} />
                  <TableCellContent>
                    <TableCellContentTitle>
                      {isOpening ? <RowButton>{name}</RowButton> : name}
                    </TableCellContentTitle>
                    <TableCellContentDescription>{ticker}</TableCellContentDescription>
                  </TableCellContent>
                </TableCellItem>
              </TableCell>
              <TableCell align="end">
                <TableCellItem align="end">
                  <TableCellContent>
                    <TableCellContentTitle>{price}</TableCellContentTitle>
                    <TableCellContentRow>
                      <TableCellContentDescription>1.25 {ticker}</TableCellContentDescription>
                    </TableCellContentRow>
                  </TableCellContent>
                </TableCellItem>
              </TableCell>
              <TableCell align="end" hideBelow="lg">
                <Trend value={change} />
              </TableCell>
              <TableCell align="end">
                <IconButton
                  icon={More}
                  size="xs"
                  appearance="no-background"
                  aria-label={`More about ${name}`}
                />
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      </Table>
      <TableLoadingRow />
    </TableRoot>
  )
}

export const NoBackground = () => (
  <div>
    <TableActionBar>
      <TableActionBarLeading>
        <SearchInput aria-label="Search" placeholder="Search" />
      </TableActionBarLeading>
      <TableActionBarTrailing>
        <IconButton icon={Refresh} appearance="gray" size="sm" aria-label="Refresh" />
      </TableActionBarTrailing>
    </TableActionBar>
    <Coins isOpening />
  </div>
)

export const PlainAndLoading = () => <Coins appearance="plain" loading />

/** Narrower than its columns need. */
export const Sideways = () => (
  <div className="w-400">
    <Coins
      aria-label="Coins"
      appearance="plain"
      horizontalLayout={{ md: { type: 'scroll', minWidth: 800 } }}
    />
  </div>
)
