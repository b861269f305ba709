import type { CSSProperties } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { getClickableProps } from '#design/norva/foundations/clickable-props.ts'
import {
  ArrowUp,
  ChartTrend,
  Exchange,
  Plus,
  Star,
  StarFill,
} from '#design/norva/icons/icon-set.tsx'
import { Trend } from '#design/norva/media/trend.tsx'
import { Tooltip } from '#design/older/tooltip/tooltip.tsx'
import type { MarketRowInput } from '../list/table/use-market-row.ts'
import { MarketIcon } from '../market-icon.tsx'
import { SparklineDrawing } from '../sparkline-drawing.tsx'
import { MarketTableCell, MarketTableRow } from './market-table-parts.tsx'
import { useClassicMarketRow } from './use-classic-market-row.ts'

const icons = { buy: Plus, sell: ArrowUp, swap: Exchange, stake: ChartTrend }

export function ClassicMarketRow({ style, ...input }: MarketRowInput & { style: CSSProperties }) {
  const { t } = useTranslation()
  const { entry, isStarred, toggleStar } = input
  const row = useClassicMarketRow(input)
  const change = Number((row.change ?? 0).toFixed(2))
  return (
    <MarketTableRow {...getClickableProps({ onClick: row.open })} role="row" style={style}>
      <MarketTableCell>{entry.marketcapRank ?? '-'}</MarketTableCell>
      <MarketTableCell>
        <MarketIcon entry={entry} />
        <div className="min-w-0">
          <Tooltip placement="top" arrow={false} content={entry.name}>
            <div className="truncate">{entry.name}</div>
          </Tooltip>
          <div className="text-muted">{entry.ticker.toUpperCase()}</div>
        </div>
      </MarketTableCell>
      <MarketTableCell>
        {row.actions.map(({ type, label, onClick }) => (
          <IconButton
            key={type}
            tooltip
            size="xs"
            appearance="transparent"
            icon={icons[type]}
            aria-label={label}
            onClick={event => {
              event.stopPropagation()
              void onClick()
            }}
          />
        ))}
      </MarketTableCell>
      <MarketTableCell>{row.price}</MarketTableCell>
      <MarketTableCell>{change ? <Trend value={change} /> : '-'}</MarketTableCell>
      <MarketTableCell>{row.marketCap}</MarketTableCell>
      <MarketTableCell>
        {entry.sparklineIn7d && <SparklineDrawing sparkline={entry.sparklineIn7d} />}
      </MarketTableCell>
      <MarketTableCell>
        <IconButton
          size="xs"
          appearance="no-background"
          icon={isStarred ? StarFill : Star}
          aria-pressed={isStarred}
          aria-label={t('market.filters.isFavorite')}
          onClick={event => {
            event.preventDefault()
            event.stopPropagation()
            toggleStar(entry.id, isStarred)
          }}
        />
      </MarketTableCell>
    </MarketTableRow>
  )
}
