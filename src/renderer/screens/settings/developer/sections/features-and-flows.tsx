import { useTranslation } from '#core/display/use-translation.ts'
import { DeveloperExpandableSection } from '../developer-expandable-section.tsx'
import { RestovaStateControls } from '../switches/restova-state-controls.tsx'
import { ProductTourControls, Q2TourControls, Q3TourControls } from '../switches/tour-controls.tsx'
import { UpsellControls } from '../switches/upsell-controls.tsx'

export function Section() {
  const { t } = useTranslation()
  return (
    <DeveloperExpandableSection
      title={t('settings.developer.featuresAndFlowsDevTool.title')}
      Panel={FeaturesAndFlowsDevTool}
    />
  )
}

function FeaturesAndFlowsDevTool({ expanded }: { expanded: boolean }) {
  const { t } = useTranslation()
  const about = t('settings.developer.featuresAndFlowsDevTool.description')
  if (!expanded) return about
  return (
    <div className="flex flex-col gap-24">
      {about}
      <ProductTourControls />
      <Q2TourControls />
      <Q3TourControls />
      <RestovaStateControls />
      <UpsellControls />
    </div>
  )
}
