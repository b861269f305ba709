import { z } from 'zod'
import { feature, params, texts } from '../feature-flag.ts'

const onboardingLinks = () =>
  params({ upsellURI: z.string(), restoreURI: z.string(), alreadySeededURI: z.string() })

/** The first days with a device, its backup and the sync between installations. */
export const onboardingFeatures = {
  appAvailability: feature(
    'Whether the wallet may be used where the user is. The remote configuration knows the country',
    () => params({ status: z.string(), reason: z.string() }),
  ),
  supportDeviceKyra: feature('Kyra can be chosen when a device is set up', undefined, {
    enabled: true,
  }),
  zvwOnboardingCounterfeitWarningTouchscreens: feature(
    'Warning of counterfeits before a touchscreen device is set up',
  ),
  onboardingWidget: feature('The steps after the onboarding stand on the portfolio'),
  restovaServicesDesktop: feature(
    'Backup service: its embedded app and the links into it',
    () =>
      params({
        restovaId: z.string(),
        discoverTheBenefitsLink: z.string(),
        bannerSubscriptionNotification: z.boolean(),
        openRestovaFromSidebar: z.boolean(),
        onboardingCompleted: onboardingLinks(),
        account: z.looseObject({ homeURI: z.string().optional() }),
      }),
    { enabled: false, params: { restovaId: 'restova-prod' } },
  ),
  restovaUpsellPostOnboarding: feature(
    'Device models whose owners are offered the backup service after the onboarding',
    () => params({ deviceIds: texts }),
  ),
  zvkWalletSync: feature(
    'Accounts and names in sync between installations',
    () =>
      params({
        environment: z.string(),
        watchConfig: params({
          initialTimeout: z.number(),
          pollingInterval: z.number(),
          userIntentDebounce: z.number(),
        }),
        learnMoreLink: z.string(),
      }),
    { enabled: true },
  ),
  zvkTalisoSyncEntryPoints: feature(
    'Places that offer the sync',
    () =>
      params({
        onboarding: z.boolean(),
        postOnboarding: z.boolean(),
        manager: z.boolean(),
        accounts: z.boolean(),
        settings: z.boolean(),
        sendFlow: z.boolean(),
      }),
    {
      enabled: true,
      params: {
        onboarding: true,
        postOnboarding: true,
        manager: true,
        accounts: true,
        settings: true,
        sendFlow: true,
      },
    },
  ),
  zvwTalisoSyncOptimisation: feature('The newer entry points of the sync'),
}
