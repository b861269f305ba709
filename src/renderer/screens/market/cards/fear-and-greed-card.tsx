import { track } from '#core/analytics/track.ts'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useGetFearAndGreedIndexQuery } from '#core/market/market-api.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { getFearAndGreedLevelColor, getFearAndGreedLevelKey } from './fear-and-greed.ts'
import { INDEX_REFRESH_TIME } from './index-refresh-time.ts'
import { MarketCardDialog } from './market-card-dialog.tsx'
import { MarketTopCard, MarketTopCardError, MarketTopCardLoading } from './market-top-card.tsx'
import { SemicircleGauge } from './semicircle-gauge.tsx'

const titleKey = 'fearAndGreed.title'
const textColors = {
  error: 'text-error',
  warning: 'text-warning',
  muted: 'text-muted',
  success: 'text-success',
}

type Props = {
  /** Whether a click explains the index. */
  interactive?: boolean
}

/** Only where `isFearAndGreedAvailable` allows it. */
export function FearAndGreedTopCard({ interactive = true }: Props) {
  const { data, isLoading, isError } = useAskedAgain(
    useGetFearAndGreedIndexQuery(undefined, { pollingInterval: INDEX_REFRESH_TIME }),
  )
  if (isLoading) return <MarketTopCardLoading />
  if (isError || !data) return <MarketTopCardError titleKey={titleKey} />
  const { value } = data.data
  if (!interactive) return <FearAndGreedCard value={value} />
  return (
    <MarketCardDialog texts="fearAndGreedCard">
      <FearAndGreedCard
        value={value}
        onClick={() => void track('button_clicked', { button: 'fear_and_greed_definition' })}
      />
    </MarketCardDialog>
  )
}

type CardProps = { value: number; onClick?(): void }

/** The trigger of a dialog also gets attributes from it. */
function FearAndGreedCard({ value, ...trigger }: CardProps) {
  const { t } = useTranslation()
  return (
    <MarketTopCard
      title={t(titleKey)}
      trailing={
        <SemicircleGauge
          value={value}
          startColor="var(--text-error)"
          endColor="var(--text-success)"
        />
      }
      {...trigger}
    >
      <span className={cn('truncate', textColors[getFearAndGreedLevelColor(value)])}>
        {t(getFearAndGreedLevelKey(value))}
      </span>
    </MarketTopCard>
  )
}
