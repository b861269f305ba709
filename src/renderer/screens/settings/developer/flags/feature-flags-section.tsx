import { useSyncExternalStore } from 'react'
import { useLocation } from 'react-router'
import { getCopyConfigs, subscribeCopyConfigs } from '#core/config/copy-tests.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { engagementFeatures } from '#core/feature-flags/definitions/engagement.ts'
import { onboardingFeatures } from '#core/feature-flags/definitions/onboarding.ts'
import { screenFeatures } from '#core/feature-flags/definitions/screens.ts'
import { serviceFeatures } from '#core/feature-flags/definitions/services.ts'
import { transactionFeatures } from '#core/feature-flags/definitions/transactions.ts'
import type { FeatureId } from '#core/feature-flags/feature-flag.ts'
import { DeveloperExpandableSection } from '../developer-expandable-section.tsx'
import { OverrideList } from '../override-item.tsx'
import { ContentTestsGroupRow } from './content-test-rows.tsx'
import { FeatureFlagGroupRow } from './feature-flag-rows.tsx'

const featureFlagGroups = {
  Screens: screenFeatures,
  Transactions: transactionFeatures,
  Services: serviceFeatures,
  Onboarding: onboardingFeatures,
  Engagement: engagementFeatures,
}

export function FeatureFlagsSection() {
  const { t } = useTranslation()
  const { state, key } = useLocation()
  const isWanted = Boolean(state?.shouldOpenFeatureFlags)
  return (
    <DeveloperExpandableSection
      // A way here that wants the flags opens them, also when the page is already shown.
      key={isWanted ? key : ''}
      initiallyExpanded={isWanted}
      title={t('settings.developer.featureFlagsTitle')}
      Panel={FeatureFlagsPanel}
    />
  )
}

function FeatureFlagsPanel({ expanded }: { expanded: boolean }) {
  const { t } = useTranslation()
  const contentTests = useSyncExternalStore(subscribeCopyConfigs, getCopyConfigs)
  return (
    <>
      {t('settings.developer.featureFlagsDesc')}
      {expanded && (
        <OverrideList>
          {Object.entries(featureFlagGroups).map(([name, features]) => (
            <FeatureFlagGroupRow
              key={name}
              groupName={name}
              featureIds={Object.keys(features) as FeatureId[]}
            />
          ))}
          <ContentTestsGroupRow tests={contentTests} />
        </OverrideList>
      )}
    </>
  )
}
