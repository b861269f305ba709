import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { Information } from '#design/norva/icons/icon-set.tsx'
import {
  DescriptionItem,
  DescriptionItemLabel,
  DescriptionItemLeading,
  DescriptionItemTrailing,
  DescriptionItemValue,
} from '#design/norva/surfaces/headers/description-item.tsx'
import { ASSET_PAGE } from './asset-page-name.ts'
import { MarketBlock } from './market-block.tsx'
import type { MarketDataProps } from './market-data-props.ts'
import { listMarketStats, type MarketStat } from './market-stats.ts'

export function MarketStatsSection({ market, currencyId, ...format }: MarketDataProps) {
  const { t } = useTranslation()
  return (
    <MarketBlock
      title={
        <>
          {t('assetDetails.marketStats')}
          <StatHint
            label={t('assetDetails.marketStats')}
            type="market_stats"
            tooltipKey="assetDetails.marketStatsTooltip"
            currencyId={currencyId}
          />
        </>
      }
    >
      {listMarketStats(market, { ...format, t }).map(stat => (
        <MarketStatRow key={stat.key} stat={stat} currencyId={currencyId} />
      ))}
    </MarketBlock>
  )
}

function MarketStatRow({ stat, currencyId }: { stat: MarketStat; currencyId: string | undefined }) {
  const { t } = useTranslation()
  const { key, labelKey, value, tooltipKey } = stat
  const label = t(labelKey)
  return (
    <DescriptionItem className="items-center py-8">
      <DescriptionItemLeading>
        <DescriptionItemLabel>{label}</DescriptionItemLabel>
        {tooltipKey && (
          <StatHint label={label} type={key} tooltipKey={tooltipKey} currencyId={currencyId} />
        )}
      </DescriptionItemLeading>
      <DescriptionItemTrailing>
        <DescriptionItemValue className="tabular-nums">{value}</DescriptionItemValue>
      </DescriptionItemTrailing>
    </DescriptionItem>
  )
}

type HintProps = {
  label: string
  /** For analytics. */
  type: string
  tooltipKey: string
  currencyId: string | undefined
}

function StatHint({ label, type, tooltipKey, currencyId: currency }: HintProps) {
  const { t } = useTranslation()
  function report(isOpen: boolean) {
    if (!isOpen || !currency) return
    const properties = { button: 'market_stat_definition', currency, type, page: ASSET_PAGE }
    void track('button_clicked', properties)
  }
  return (
    <KitTooltip onOpenChange={report}>
      <KitTooltipTrigger>
        <InteractiveIcon icon={Information} size={16} aria-label={label} />
      </KitTooltipTrigger>
      <KitTooltipContent>{t(tooltipKey)}</KitTooltipContent>
    </KitTooltip>
  )
}
