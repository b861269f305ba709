import { formatMarketNumber, roundMarketPrice } from '#core/display/market-number.ts'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { MediaImage } from '#design/norva/media/media-image.tsx'
import { Trend } from '#design/norva/media/trend.tsx'
import {
  counterValueCurrencySelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { MarketRow } from './market-crypto-list.ts'

export type SearchRowDensity = 'compact' | 'default'

const looks = {
  compact: { row: 'compact', icon: 24, trend: 'md' },
  default: { row: 'expanded', icon: 40, trend: 'sm' },
} as const

type Props = {
  currency: MarketRow
  onClick(id: string, currency: MarketRow): void
  density?: SearchRowDensity
}

export function SearchResultRow({ currency, onClick, density = 'compact' }: Props) {
  const locale = useAppSelector(localeSelector)
  const unit = useAppSelector(counterValueCurrencySelector).units[0]
  const { name, ticker, price, priceChangePercentage } = currency
  const change = priceChangePercentage['24h']
  const { row, icon, trend } = looks[density]
  const isCompact = density === 'compact'
  return (
    <ListItem density={row} aria-label={name} onClick={() => onClick(currency.id, currency)}>
      <ListItemLeading>
        <RowIcon currency={currency} size={icon} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>{name}</ListItemTitle>
        {!isCompact && <ListItemDescription>{ticker.toUpperCase()}</ListItemDescription>}
      </ListItemContent>
      <ListItemTrailing>
        <ListItemContent className={isCompact ? 'flex-row items-center gap-12' : undefined}>
          <ListItemTitle>
            {formatMarketNumber({ value: roundMarketPrice(price), unit, locale })}
          </ListItemTitle>
          {change !== undefined && (
            <Trend value={change} size={trend} className={isCompact ? 'w-80 justify-end' : ''} />
          )}
        </ListItemContent>
      </ListItemTrailing>
    </ListItem>
  )
}

function RowIcon({ currency, size }: { currency: MarketRow; size: 24 | 40 }) {
  const { talisoIds, ticker, name, image } = currency
  const [talisoId] = talisoIds
  return talisoId && ticker ? (
    <CryptoIcon talisoId={talisoId} ticker={ticker} size={size} />
  ) : (
    <MediaImage src={image} alt="" fallback={name} size={size} shape="circle" />
  )
}
