import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Star, StarFill } from '#design/norva/icons/icon-set.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { MarketStatsSection } from '../market-data/market-stats-section.tsx'
import { PricePerformanceSection } from '../market-data/price-performance-section.tsx'
import { MarketFailureBanner } from '../market-failure-banner.tsx'
import { MarketIcon } from '../market-icon.tsx'
import { CounterValueSelect } from '../select/counter-value-select.tsx'
import { MarketCoinBreadcrumb } from './market-coin-breadcrumb.tsx'
import { MarketCoinChart } from './market-coin-chart.tsx'
import { MarketCoinTrade } from './market-coin-trade.tsx'
import { type MarketCoin, useMarketCoinViewModel } from './use-market-coin-view-model.ts'

/** One market in the older layout. */
export default function MarketCoinPage() {
  const coin = useMarketCoinViewModel()
  if (coin.isLoadingCurrency) return <Skeleton className="h-400 w-full" />
  const { currency, retry } = coin
  return (
    <div className="flex flex-col gap-32">
      <MarketCoinBreadcrumb name={currency?.name} />
      {retry && <MarketFailureBanner onRetry={retry} />}
      {currency && <Market coin={coin} currency={currency} />}
      {!currency && !retry && <CoinNotFound />}
    </div>
  )
}

const CoinNotFound = () => (
  <p className="rounded-lg border border-dashed border-muted p-40 text-center body-2 text-muted">
    {useTranslation().t('market.coin.notFound')}
  </p>
)

type Props = { coin: MarketCoin; currency: NonNullable<MarketCoin['currency']> }

const Market = ({ coin, currency }: Props) => (
  <>
    <TrackPage category="Market Coin" currencyName={currency.name} />
    <Heading coin={coin} currency={currency} />
    <MarketCoinChart coin={coin} />
    <div className="grid grid-cols-2 gap-24">
      <MarketStatsSection {...describe(coin, currency)} />
      <PricePerformanceSection {...describe(coin, currency)} />
    </div>
  </>
)

function Heading({ coin, currency }: Props) {
  const { t } = useTranslation()
  const { isStarred } = coin
  return (
    <header className="flex flex-wrap items-center gap-12">
      <MarketIcon entry={currency} />
      <h1 className="heading-3-semi-bold text-base">{currency.name}</h1>
      <IconButton
        size="xs"
        appearance="no-background"
        icon={isStarred ? StarFill : Star}
        aria-pressed={isStarred}
        aria-label={t('market.filters.isFavorite')}
        onClick={coin.toggleStar}
      />
      <MarketCoinTrade coin={coin} />
      <div className="ms-auto">
        <CounterValueSelect
          counterCurrency={coin.counterCurrency}
          setCounterCurrency={coin.changeCounterCurrency}
          supportedCounterCurrencies={coin.supportedCounterCurrencies}
        />
      </div>
    </header>
  )
}

function describe({ counterValueUnit: unit, locale }: MarketCoin, market: Props['currency']) {
  return { market, unit, locale, currencyId: market.talisoIds[0] }
}
