import { track } from '#core/analytics/track.ts'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useGetAltSeasonIndexQuery } from '#core/market/market-api.ts'
import { INDEX_REFRESH_TIME } from './index-refresh-time.ts'
import { MarketCardDialog } from './market-card-dialog.tsx'
import { MarketTopCard, MarketTopCardError, MarketTopCardLoading } from './market-top-card.tsx'
import { SemicircleGauge } from './semicircle-gauge.tsx'

const titleKey = 'market.topCards.altSeason.title'

export function AltSeasonTopCard() {
  const { data, isLoading, isError } = useAskedAgain(
    useGetAltSeasonIndexQuery(undefined, { pollingInterval: INDEX_REFRESH_TIME }),
  )
  if (isLoading) return <MarketTopCardLoading />
  if (isError || !data) return <MarketTopCardError titleKey={titleKey} />
  return (
    <AltSeasonIndexCard
      value={data.value}
      label={getAltSeasonLevelKey(data.value)}
      onClick={() => void track('button_clicked', { button: 'alt_season_index_definition' })}
    />
  )
}

/** In an alt season other coins gain more than Bitcoin. */
function getAltSeasonLevelKey(value: number): string {
  return `market.topCards.altSeason.levels.${value < 50 ? 'bitcoin' : 'altcoin'}`
}

type CardProps = { value: number; label: string; onClick?(): void }

export function AltSeasonIndexCard({ value, label, onClick }: CardProps) {
  const { t } = useTranslation()
  return (
    <MarketCardDialog texts="altSeasonCard">
      <MarketTopCard
        title={t(titleKey)}
        trailing={<SemicircleGauge value={value} startColor="#FF9416" endColor="#3F51B5" />}
        onClick={onClick}
      >
        <span className="truncate">{t(label)}</span>
      </MarketTopCard>
    </MarketCardDialog>
  )
}
