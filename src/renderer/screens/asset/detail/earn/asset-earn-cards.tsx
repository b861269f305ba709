import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { ChevronRight, Information } from '#design/norva/icons/icon-set.tsx'
import { KitCard, KitCardHeader } from '#design/norva/lists/kit-card.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { useAssetEarn } from './use-asset-earn.ts'

export function AssetEarnCards({
  item,
}: {
  item: Pick<DistributionItem, 'currency' | 'accounts'>
}) {
  const { t } = useTranslation()
  const earn = useAssetEarn(item)
  if (earn.state === 'hidden') return null
  if (earn.state === 'banner')
    return (
      <KitCard onClick={earn.onClick}>
        <KitCardHeader>
          <ListItemContent>
            <ListItemTitle>{earn.label}</ListItemTitle>
            <ListItemDescription>{earn.subtitle}</ListItemDescription>
          </ListItemContent>
          <ListItemTrailing>
            <ChevronRight size={20} className="text-muted" />
          </ListItemTrailing>
        </KitCardHeader>
      </KitCard>
    )

  const availableLabel = t('assetDetails.earn.available')
  return (
    <div className="grid grid-cols-2 gap-16">
      <EarnCard
        amount={earn.available}
        label={
          <>
            {availableLabel}
            <KitTooltip onOpenChange={earn.onTooltipOpenChange}>
              <KitTooltipTrigger>
                <InteractiveIcon icon={Information} size={16} aria-label={availableLabel} />
              </KitTooltipTrigger>
              <KitTooltipContent>{t('assetDetails.earn.availableTooltip')}</KitTooltipContent>
            </KitTooltip>
          </>
        }
      />
      <EarnCard
        amount={earn.deposit}
        label={t('assetDetails.earn.deposit')}
        onClick={earn.onClick}
      />
    </div>
  )
}

type EarnCardProps = { label: ReactNode; amount: string; onClick?(): void }

const EarnCard = ({ label, amount, onClick }: EarnCardProps) => (
  <KitCard type={onClick ? 'interactive' : 'info'} onClick={onClick}>
    <KitCardHeader>
      <ListItemContent>
        <ListItemDescription className="flex items-center gap-4">{label}</ListItemDescription>
        <ListItemTitle>{amount}</ListItemTitle>
      </ListItemContent>
      {onClick && (
        <ListItemTrailing>
          <ChevronRight size={20} className="text-muted" />
        </ListItemTrailing>
      )}
    </KitCardHeader>
  </KitCard>
)
