import { useSyncExternalStore } from 'react'
import { getCopyConfigs, subscribeCopyConfigs } from '#core/config/copy-tests.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { engagementFeatures } from '#core/feature-flags/definitions/engagement.ts'
import { onboardingFeatures } from '#core/feature-flags/definitions/onboarding.ts'
import { screenFeatures } from '#core/feature-flags/definitions/screens.ts'
import { serviceFeatures } from '#core/feature-flags/definitions/services.ts'
import { transactionFeatures } from '#core/feature-flags/definitions/transactions.ts'
import type { FeatureId } from '#core/feature-flags/feature-flag.ts'
import { LinkedSection } from '../entries/linked-section.tsx'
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
  return (
    <LinkedSection title={t('settings.developer.featureFlagsTitle')} Panel={FeatureFlagsPanel} />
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
