import { engagementFeatures } from './definitions/engagement.ts'
import { onboardingFeatures } from './definitions/onboarding.ts'
import { screenFeatures } from './definitions/screens.ts'
import { serviceFeatures } from './definitions/services.ts'
import { transactionFeatures } from './definitions/transactions.ts'

export const featureDefinitions = {
  ...screenFeatures,
  ...transactionFeatures,
  ...serviceFeatures,
  ...onboardingFeatures,
  ...engagementFeatures,
}
