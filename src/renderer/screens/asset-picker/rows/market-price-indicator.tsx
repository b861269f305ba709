import { ListItemContent, ListItemTitle } from '#design/norva/lists/row-parts.tsx'
import { Trend } from '#design/norva/media/trend.tsx'

type Props = {
  /** The change of a day, in percentage points. */
  percent: number
  price: string
}

export const MarketPriceIndicator = ({ percent, price }: Props) => (
  <ListItemContent data-testid="market-price-indicator">
    <ListItemTitle data-testid="market-price-indicator-value">{price}</ListItemTitle>
    <Trend value={percent} size="sm" data-testid="market-price-indicator-percent" />
  </ListItemContent>
)
