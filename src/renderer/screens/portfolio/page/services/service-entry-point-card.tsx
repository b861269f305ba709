import { useTranslation } from '#core/display/use-translation.ts'
import { ChartCandles, Coins } from '#design/norva/icons/icon-set.tsx'
import { KitCard, KitCardHeader } from '#design/norva/lists/kit-card.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import type { Service } from './use-services-entry-points.ts'

const icons = { perps: ChartCandles, borrow: Coins }

type Props = { service: Service; onOpenService(service: Service): void }

export function ServiceEntryPointCard({ service, onOpenService }: Props) {
  const { t } = useTranslation()
  return (
    <KitCard onClick={() => onOpenService(service)}>
      <KitCardHeader>
        <ListItemLeading>
          <Spot icon={icons[service]} size={40} />
        </ListItemLeading>
        <ListItemContent>
          <ListItemTitle>{t(`servicesEntryPoints.${service}.title`)}</ListItemTitle>
          <ListItemDescription className="whitespace-normal">
            {t(`servicesEntryPoints.${service}.description`)}
          </ListItemDescription>
        </ListItemContent>
      </KitCardHeader>
    </KitCard>
  )
}
