import { track } from '#core/analytics/track.ts'
import { useUsdToFiatRate } from '#core/countervalues/use-usd-rate.ts'
import { formatMarketNumber } from '#core/display/market-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useMarketCounterCurrencies } from '#core/market/use-market.ts'
import { Trend } from '#design/norva/media/trend.tsx'
import {
  counterValueCurrencySelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { MarketCardDialog } from './market-card-dialog.tsx'
import { MarketTopCard, MarketTopCardError, MarketTopCardLoading } from './market-top-card.tsx'

const titleKey = 'market.topCards.globalMarketCap.title'

export function GlobalMarketCapTopCard() {
  const { status, value, change } = useGlobalMarketCap()
  if (status === 'loading') return <MarketTopCardLoading />
  if (status === 'error') return <MarketTopCardError titleKey={titleKey} hasTrailing={false} />
  return (
    <GlobalMarketCapCard
      value={value}
      changePercentage={change}
      onClick={() => void track('button_clicked', { button: 'market_cap_definition' })}
    />
  )
}

type CardProps = { value: string; changePercentage?: number | undefined; onClick?(): void }

export function GlobalMarketCapCard({ value, changePercentage, onClick }: CardProps) {
  const { t } = useTranslation()
  return (
    <MarketCardDialog texts="marketCapCard">
      <MarketTopCard title={t(titleKey)} onClick={onClick}>
        <span className="truncate">{value}</span>
        {changePercentage !== undefined && (
          <>
            <Trend value={changePercentage} size="md" />
            <span className="truncate body-2 text-muted">
              · {t('market.topCards.globalMarketCap.period')}
            </span>
          </>
        )}
      </MarketTopCard>
    </MarketCardDialog>
  )
}

/** The service counts in dollars; without a rate that figure would stand under another currency. */
function useGlobalMarketCap() {
  const currency = useAppSelector(counterValueCurrencySelector)
  const locale = useAppSelector(localeSelector)
  const market = useMarketCounterCurrencies({ counterCurrency: 'usd' })
  const usd = useUsdToFiatRate(currency.ticker.toLowerCase())

  const marketCap = market.data && usd.rate !== null ? market.data.marketCap * usd.rate : undefined
  const [unit] = currency.units
  return {
    status: getStatus(market, usd.status),
    value: marketCap ? formatMarketNumber({ value: marketCap, unit, locale, shorten: true }) : '',
    change: market.data?.changePercentage24h,
  }
}

type Market = ReturnType<typeof useMarketCounterCurrencies>
type Status = ReturnType<typeof useUsdToFiatRate>['status']

function getStatus({ isLoading, isError, data }: Market, rateStatus: Status): Status {
  if (isLoading || rateStatus === 'loading') return 'loading'
  return isError || rateStatus === 'error' || !data ? 'error' : 'ready'
}
