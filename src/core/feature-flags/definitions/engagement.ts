import { z } from 'zod'
import { feature, params, texts } from '../feature-flag.ts'

const offer = () => params({ enabled: z.boolean(), link: z.string() })

const smallModels = <Value extends z.ZodType>(value: Value) =>
  z.looseObject({ pelloA: value, pelloB: value, pelloC: value }).partial()

/** Consent, monitoring, tours and offers. */
export const engagementFeatures = {
  analyticsOptIn: feature(
    'Consent is asked again when the privacy policy changes',
    () => params({ policyVersion: z.union([z.number(), z.string()]) }),
    { enabled: true, params: { policyVersion: 1 } },
  ),
  zvkAnalyticsOptInPrompt: feature(
    'Where consent to analytics is asked',
    () => params({ variant: z.string(), entryPoints: texts }),
    { enabled: true, params: { entryPoints: ['portfolio'] } },
  ),
  zvwAnalyticsOptInScreenV2: feature('The newer page that asks for consent to analytics'),
  zvkDatadog: feature('Monitoring of the user interface', () =>
    params({
      sessionSamplingRate: z.number(),
      sessionReplaySampleRate: z.number(),
      defaultPrivacyLevel: z.string(),
      traceSampleRate: z.number(),
      allowedTracingUrls: texts,
      profilingSampleRate: z.number(),
      trackUserInteractions: z.boolean(),
      trackResources: z.boolean(),
    }),
  ),
  coinObservability: feature('Records of what the coin modules do', () =>
    params({
      includeSyncPath: z.boolean(),
      syncPathSampleRate: z.number(),
      maxFailuresPerKey: z.number(),
    }),
  ),
  releaseTour: feature('Tour of what a release brings', () =>
    params({ variant: z.enum(['q2', 'q3_a', 'q3_b', 'q3_b2']) }),
  ),
  zvwProductTour: feature('Tour of the wallet on the portfolio'),
  zvwGenericAwarenessModal: feature('A campaign may open a dialog at the start'),
  largeScreenUpsell: feature('Offer of a touchscreen device to owners of a small one', () =>
    params({
      opted_in: offer(),
      opted_out: offer(),
      modal: params({
        enabled: z.boolean(),
        killThreshold: z.number(),
        cadenceDays: z.number(),
      }),
      audience: z.looseObject({ models: smallModels(z.boolean()).optional() }),
      cooldownDays: smallModels(z.number()).extend({ default: z.number().optional() }),
      banners: z.record(z.string(), z.boolean()),
      discount: z.number(),
    }),
  ),
  referralProgramDesktopSidebar: feature('Page where users recommend the wallet', () =>
    params({ path: z.string() }),
  ),
}
